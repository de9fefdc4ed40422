import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { numberToFixed } from '@/core/utils/numbers';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';

/**
 * Somebody else has taken the guest's money. Meanwhile the bill may have been paid elsewhere, or have become cheaper: stays
 * until somebody has read it, as only this message names the money.
 */
export const tellIfOverpaid =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const tooMuch = invoice && invoice.invoiceSum >= 0 ? -getToPaySum(invoice) : 0;
    if (tooMuch <= 0) return;
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { overpaid: tooMuch } });
    const i18nOptions = { invoiceNo, amount: numberToFixed(tooMuch) };
    showToaster('labels.terminalPayment.paidTooMuch', { type: 'error', untilRead: true, i18nOptions });
  };
