import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import type { ThunkAction } from '@/core/store/thunk';
import { getQueryStringFromObject } from '@/core/utils/lists';
import type { ModifierGroups, ModifierRelations } from '../stateTypes';
import type {
  Barcode,
  BonusPointsPromotions,
  Product,
  ProductAttributes,
  ProductGroup,
  ProductPrinter,
  TareOption,
} from '../types';

/** The one list that comes without an envelope. */
async function fetchProducts(maxRowVer: number): Promise<Product[]> {
  const getParams = getQueryStringFromObject({ maxRowVer });
  const answer = await communicate({ url: 'Products', version: 'v2', getParams });
  return (answer.data as unknown as Product[] | null) ?? [];
}

export const loadProducts =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'LOAD_PRODUCTS_REQUEST' });
    try {
      dispatch({ type: 'LOAD_PRODUCTS_SUCCESS', data: await fetchProducts(maxRowVer) });
    } catch (error) {
      console.error('Products not loaded:', messageOf(error));
      dispatch({ type: 'LOAD_PRODUCTS_FAIL', error: messageOf(error) });
      throw error;
    }
  };

export const loadProductGroups = incrementalLoad<ProductGroup[]>('ProductGroups', [], (data) => ({
  type: 'LOAD_PRODUCT_GROUPS_SUCCESS',
  data,
}));

export const loadProductGroupPrinters = incrementalLoad<ProductPrinter[]>('ProductGroups/Printers', [], (data) => ({
  type: 'LOAD_PRODUCT_PRINTERS_SUCCESS',
  data,
}));

export const loadProductModifiers = incrementalLoad<ModifierGroups>('ProductModifiers', {}, (data) => ({
  type: 'LOAD_PRODUCT_MODIFIERS_SUCCESS',
  data,
}));

export const loadProductModifierRelations = incrementalLoad<ModifierRelations>(
  'ProductModifiers/Relations',
  {},
  (data) => ({ type: 'LOAD_PRODUCT_MODIFIER_RELATIONS_SUCCESS', data }),
);

export const loadTareOptions = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const tareOptions = (await fetchData<TareOption[] | null>('Products/TareOptions')) ?? [];
  dispatch({ type: 'LOAD_TARE_OPTIONS_SUCCESS', tareOptions });
};

export const loadProductAttributes = incrementalLoad<ProductAttributes>(
  'Products/Attributes',
  {},
  (productAttributes) => ({ type: 'LOAD_PRODUCT_ATTRIBUTES', productAttributes }),
);

export const loadBonusPointsPromotions = incrementalLoad<BonusPointsPromotions>(
  'BonusPointsPromotions',
  {},
  (bonusPointsPromotions) => ({ type: 'LOAD_BONUS_POINTS_PROMOTIONS', bonusPointsPromotions }),
);

export const loadBarcodes = incrementalLoad<Record<string, Barcode>>('Products/BarCodes', {}, (data) => ({
  type: 'LOAD_BARCODES_SUCCESS',
  data,
}));
