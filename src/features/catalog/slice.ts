/*
 * Holds the catalogue in the store: products, groups, printers, modifiers, attributes, promotions
 * and vouchers, along with the quantity limits whose cases are spread in. Loads bring new data
 * into what is held, and the DELETE cases take entries out by their keys. Products lie in a record
 * by id with a separate list of ids for their order, so whoever changes one has to keep the other
 * in step. Once a data download is complete, the products are marked from the modifiers and
 * relations held by then.
 */
import { dequal } from 'dequal/lite';
import { updateDataArray } from '@/core/data/keyedLists';
import { createReducer, withFields } from '@/core/store/reducer';
import { sliceStateIds } from '@/core/store/sliceStateIds';
import {
  deleteData,
  handleProductAttributesDelete,
  mergeUpdatedData,
  mergeUpdatedObject,
  removeKeys,
} from '@/core/utils/lists';
import { valueOfEntry } from '@/features/config/settings';
import { quantityLimitCases } from './limits/slice';
import { keepEqual } from './rules/keepEqual';
import { withoutGroups, withoutRelation } from './rules/modifierRelations';
import { withPopUpMarks } from './rules/popUpMarks';
import { productListOf, withProducts } from './rules/productList';
import type { ProductsState } from './stateTypes';

/**
 * Also the state that a full reload and a wipe return to, so a new field needs its empty value
 * here.
 */
const initial: ProductsState = {
  id: sliceStateIds.products,
  list: [],
  products: {},
  productIdsInOrder: [],
  productGroups: [],
  productPrinters: [],
  fetching: false,
  errors: [],
  modifiers: {},
  productModifierRelations: {},
  tareOptions: [],
  productAttributes: {},
  bonusPointsPromotions: {},
  vouchers: [],
  useProductFullName: false,
  quantityLimits: {},
  quantityLimitsLoading: false,
};

type Keys = readonly unknown[] | null | undefined;
/**
 * Missing keys count as none. The cast checks nothing: each caller names the shape that its action
 * is expected to bring.
 */
const keysOf = <K>(keys: Keys): readonly K[] => (keys ?? []) as readonly K[];

/** Takes over the products of an earlier version, unless this one holds its own already. */
function movedFromList(state: ProductsState): ProductsState {
  // An empty list means there is nothing to move, and the same state goes back unchanged.
  if (state.list.length === 0) return state;
  const isReplaced = Object.keys(state.products).length > 0;
  // The list is emptied in either case, so this happens once; products already held in the record
  // are not overwritten by the old ones.
  return { ...state, ...(isReplaced ? {} : productListOf(state.list)), list: [] };
}

/**
 * Takes products out of the record and out of the order together, for an id left in the order
 * alone would point to nothing.
 */
function withoutProducts(state: ProductsState, gone: readonly (string | number)[]): ProductsState {
  const products = removeKeys(state.products, gone);
  // The very same record back means that none of the ids was held, so the state stays the same
  // object and nothing looks changed.
  if (products === state.products) return state;
  const ids = new Set(gone);
  return { ...state, products, productIdsInOrder: state.productIdsInOrder.filter((id) => !ids.has(id)) };
}

/**
 * A group goes together with its place in the relations, so that no product still offers a group
 * that is gone. Both the deletion of group headers and that of sale points end here.
 */
const withoutModifiers = (state: ProductsState, groups: readonly number[]): ProductsState =>
  withFields(state, {
    modifiers: removeKeys(state.modifiers, groups),
    productModifierRelations: withoutGroups(state.productModifierRelations, groups),
  });

export const productsReducer = createReducer<ProductsState>(initial, {
  // Only the flag is stored here, and no product is renamed by this case. The flag takes effect
  // when the next load of products hands it to withProducts.
  LOAD_POS_CONFIG_V2_SUCCESS: (state, { data }) =>
    withFields(state, { useProductFullName: valueOfEntry('useFullProductNames', data.useFullProductNames) }),

  LOAD_PRODUCTS_REQUEST: (state) => withFields(state, { fetching: true }),
  // The old list is moved before the new data is merged, so that a load which brings only some
  // products doesn't lose the others.
  LOAD_PRODUCTS_SUCCESS: (state, { data }) => {
    const held = movedFromList(state);
    // Spread first, so that the two fields below it hold. An errors array that is already empty is
    // kept as it is, not replaced by a new one.
    return withFields(held, {
      ...withProducts(held, data, held.useProductFullName),
      fetching: false,
      errors: held.errors.length > 0 ? [] : held.errors,
    });
  },
  // The products held so far stay usable after a failed load; the new error replaces earlier ones.
  LOAD_PRODUCTS_FAIL: (state, { error }) => withFields(state, { fetching: false, errors: [error] }),
  // The last argument names the id by which entries are told apart. The matching DELETE case has
  // to use the same one: productGid for groups, rowId for printers, voucherId for vouchers.
  LOAD_PRODUCT_GROUPS_SUCCESS: (state, { data }) =>
    withFields(state, { productGroups: mergeUpdatedData(data, state.productGroups, 'productGid') }),
  LOAD_PRODUCT_PRINTERS_SUCCESS: (state, { data }) =>
    withFields(state, { productPrinters: mergeUpdatedData(data, state.productPrinters, 'rowId') }),
  LOAD_PRODUCT_MODIFIERS_SUCCESS: (state, { data }) =>
    withFields(state, { modifiers: mergeUpdatedObject(data, state.modifiers) }),
  LOAD_PRODUCT_MODIFIER_RELATIONS_SUCCESS: (state, { data }) =>
    withFields(state, { productModifierRelations: keepEqual(state.productModifierRelations, data) }),
  // The options are replaced as a whole, but an equal list leaves the state untouched, so nothing
  // that watches it runs again.
  LOAD_TARE_OPTIONS_SUCCESS: (state, { tareOptions }) =>
    dequal(state.tareOptions, tareOptions) ? state : withFields(state, { tareOptions }),
  LOAD_PRODUCT_ATTRIBUTES: (state, { productAttributes }) =>
    withFields(state, {
      productAttributes: updateDataArray(productAttributes, state.productAttributes, 'attributeId'),
    }),
  // Kept by product id, which is why the DELETE case takes the productId out of its keys.
  LOAD_BONUS_POINTS_PROMOTIONS: (state, { bonusPointsPromotions }) =>
    withFields(state, {
      bonusPointsPromotions: mergeUpdatedObject(bonusPointsPromotions, state.bonusPointsPromotions),
    }),
  'Vouchers/LOAD_VOUCHERS': (state, { vouchers }) =>
    withFields(state, { vouchers: mergeUpdatedData(vouchers, state.vouchers, 'voucherId') }),
  'App/DATA_DOWNLOAD_SUCCESS': (state) =>
    withFields(state, { products: withPopUpMarks(state.products, state.modifiers, state.productModifierRelations) }),

  'DELETE/Products': (state, { data }) => withoutProducts(movedFromList(state), data ?? []),
  'DELETE/ProductGroups': (state, { data }) =>
    withFields(state, { productGroups: deleteData(state.productGroups, data ?? [], 'productGid') }),
  'DELETE/ProductPrinters': (state, { data }) =>
    withFields(state, { productPrinters: deleteData(state.productPrinters, data ?? [], 'rowId') }),
  'DELETE/productModifierProducts': (state, { keys }) =>
    withFields(state, {
      productModifierRelations: keysOf<Parameters<typeof withoutRelation>[1]>(keys).reduce(
        withoutRelation,
        state.productModifierRelations,
      ),
    }),
  'DELETE/productModifierSalepoints': (state, { keys }) =>
    withoutModifiers(
      state,
      keysOf<number | { uniqueid2: number }>(keys).map((key) => (typeof key === 'object' ? key.uniqueid2 : key)),
    ),
  'DELETE/ProductModifierHeader': (state, { data }) => withoutModifiers(state, keysOf<number>(data)),
  'DELETE/ProductAttributes': (state, { keys }) =>
    withFields(state, { productAttributes: handleProductAttributesDelete(state.productAttributes, keysOf(keys)) }),
  'DELETE/BonusPointsPromotion': (state, { keys }) =>
    withFields(state, {
      bonusPointsPromotions: removeKeys(
        state.bonusPointsPromotions,
        keysOf<{ productId: number }>(keys).map(({ productId }) => productId),
      ),
    }),
  'DELETE/Vouchers': (state, { data }) =>
    withFields(state, { vouchers: deleteData(state.vouchers, data ?? [], 'voucherId') }),

  ...quantityLimitCases,
  // The flag for full names goes back to false as well, until the configuration is loaded again.
  RELOAD_FULL_DATA: () => initial,
  WIPE_products: () => initial,
});
