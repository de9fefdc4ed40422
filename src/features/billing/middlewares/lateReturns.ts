import { onActions } from '@/core/store/middleware';
import { selectInvoice } from '@/features/invoice/selectors';

/**
 * Money that a guest got back here counted as paid until the back office heard of it, and another till may have closed the
 * bill by that.
 */
export const lateReturnsMiddleware = onActions((action, next, { dispatch, getState }) => {
  const result = next(action);
  // One queued by an earlier version names no bill.
  if (action.type === 'Payment/CANCEL_PAYMENT_SUCCESS' && action.invoiceNo) {
    const { invoiceNo } = action;
    const header = selectInvoice(getState(), invoiceNo);
    if (!header || header.own.isOverThere) dispatch({ type: 'EndedBills/CLOSED_TWICE', invoiceNos: [invoiceNo] });
  }
  return result;
});
