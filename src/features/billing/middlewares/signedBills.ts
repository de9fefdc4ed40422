import { onActions } from '@/core/store/middleware';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { billsIn } from '../operations/mergedDiscounts';
import { takeOffRows } from '../operations/takeOffRows';
import { moveUnpaidRows } from '../regrouping/operations/unpaidRows';

/**
 * A bill that the tax office may have signed ends as it was then: what another till has put on it since gets one of its own,
 * with a signature of its own.
 */
const moveLateRows =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const header = selectInvoice(getState(), invoiceNo);
    const signed = header?.own.signing?.rowIds;
    if (!signed || header.closed || header.canceled) return;
    const late = selectInvoiceRows(getState(), invoiceNo).filter(({ rowId }) => !signed.includes(rowId));
    if (late.length === 0) return;
    dispatch(moveUnpaidRows(header, late, 'invoiceSignedMoved'));
    dispatch(takeOffRows(late, invoiceNo, { options: { calculateDiscounts: false } }));
  };

export const signedBillsMiddleware = onActions((action, next, { dispatch }) => {
  const result = next(action);
  for (const invoiceNo of billsIn(action)) dispatch(moveLateRows(invoiceNo));
  return result;
});
