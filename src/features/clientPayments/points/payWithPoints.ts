import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import { applyBonusPointsPayment } from '@/features/discounts/operations/bonusPoints';
import { selectInvoice } from '@/features/invoice/selectors';

/** Makes exactly these rows paid with points. False while the guest is paying the bill elsewhere: its sum must stay. */
export const payWithPoints =
  (invoiceNo: number, rowIds: readonly number[]): ThunkAction<boolean> =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const refusal = invoice && refuseLocked(getState(), invoice);
    if (refusal) showToaster(refusal, { type: 'error' });
    if (!invoice || refusal) return false;
    dispatch(applyBonusPointsPayment(invoiceNo, rowIds));
    return true;
  };
