import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { roundQuantity } from '@/core/utils/numbers';
import { getProductTare } from '@/features/catalog/rules/attributes';
import { applyProductTare, tareWeightInGrams } from '@/features/catalog/rules/tare';
import type { TareOption } from '@/features/catalog/types';
import { scaleError } from '@/features/devices/scales/ScaleError';
import { getQuantity } from '@/features/devices/scales/scale';
import { getTareTranslation } from '../rules/tareName';

export interface ProductWeight {
  /** In kilograms, without the container. */
  weight: number;
  /** The container that was taken off. */
  tare: TareOption | null;
}

/** Takes off the container that the product is always weighed in. */
const applyTare =
  (productId: number, weight: number): ThunkAction<ProductWeight> =>
  (_dispatch, getState) => {
    const { productAttributes, tareOptions } = getState().products;
    const tare = getProductTare(productAttributes, tareOptions, productId);
    if (!tare) return { weight, tare: null };
    const net = roundQuantity(applyProductTare(weight, tare.weight));
    void addPosLog(
      `applyTare: product ${productId} weight ${weight} tare ${tare.tareId} (${tare.weight}) net ${net}`,
      true,
    );
    if (net <= 0) throw scaleError('labels.scale.weightNotAboveTare', true);
    return { weight: net, tare };
  };

/** What lies on the scale of the product. */
export const readProductWeight =
  (productId: number): ThunkAction<Promise<ProductWeight>> =>
  async (dispatch) => {
    const weight = await dispatch(getQuantity());
    void addPosLog(`readProductWeight: product ${productId} weight ${weight}`, true);
    return dispatch(applyTare(productId, weight));
  };

/** The guest sees another weight on the scale than on the bill. */
export const showProductTareApplied =
  (tare: TareOption | null): ThunkAction =>
  (_dispatch, getState) => {
    if (!tare) return;
    const tareName = getTareTranslation(tare, getState().translations.currentLanguage);
    showToaster('labels.scale.productTareApplied', {
      i18nOptions: { grams: tareWeightInGrams(tare.weight), tareName },
    });
  };
