import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { selectProduct } from '@/features/catalog/selectors';
import { ScaleError, showScaleError } from '@/features/devices/scales/ScaleError';
import { selectInvoice } from '@/features/invoice/selectors';
import { selectIsCharging } from '@/features/payment/selectors';
import { readProductWeight, showProductTareApplied } from '@/features/weighing/operations/readProductWeight';
import type { InvoicePageStore } from '../../pageContext';

/** A weight may take 15 seconds, in which the bill may be left, paid or closed. */
const isStillOpen =
  (page: InvoicePageStore): ThunkAction<boolean> =>
  (_dispatch, getState) => {
    const { invoiceNo, isShown } = page.getState();
    const invoice = selectInvoice(getState(), invoiceNo);
    return isShown && !!invoice && !invoice.closed && !selectIsCharging(getState());
  };

/** Goods that are on no bill would leave the shop unpaid. */
const tellNotAdded =
  (productId: number, weight: number): ThunkAction =>
  (_dispatch, getState) => {
    const product = selectProduct(getState(), productId)?.productName ?? '';
    showToaster('labels.scale.notAdded', { type: 'danger', untilRead: true, i18nOptions: { product, weight } });
  };

/**
 * Sells what lies on the scale by its weight. Where the scale is the reason that there is none, the weight is asked for:
 * `sell` without one.
 */
export const weighGoods =
  (page: InvoicePageStore, productId: number, sell: (weight?: number) => void): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      const { weight, tare } = await dispatch(readProductWeight(productId));
      if (!dispatch(isStillOpen(page))) {
        dispatch(tellNotAdded(productId, weight));
        return;
      }
      dispatch(showProductTareApplied(tare));
      sell(weight);
    } catch (error) {
      showScaleError(error);
      const isAboutGoods = error instanceof ScaleError && error.isAboutGoods;
      if (!isAboutGoods && dispatch(isStillOpen(page))) sell();
    }
  };
