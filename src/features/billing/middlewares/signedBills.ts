import { onActions } from '@/core/store/middleware';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney, roundQuantity } from '@/core/utils/numbers';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { billsIn } from '../operations/mergedDiscounts';
import { submitInvoice } from '../operations/submitInvoice';
import { takeOffRows } from '../operations/takeOffRows';
import { moveUnpaidRows } from '../regrouping/operations/unpaidRows';

type SignedRow = Pick<InvoiceRow, 'rowId' | 'quantity' | 'plannedPrice' | 'discountPrice'>;

/** The back office may keep fewer decimals. */
const isAsSigned = (row: InvoiceRow, signed: SignedRow): boolean =>
  roundQuantity(row.quantity - signed.quantity) === 0 && roundMoney(row.discountPrice - signed.discountPrice) === 0;

/**
 * A bill that the tax office may have signed ends as it was then: what another till has put on it since gets one of its own,
 * with a signature of its own, and the service charge that went up with it comes down again.
 */
const keepAsSigned =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const header = selectInvoice(getState(), invoiceNo);
    if (!header?.own.signing?.rows || header.closed || header.canceled) return;
    const signed = new Map(header.own.signing.rows.map((row) => [row.rowId, row]));
    const rows = selectInvoiceRows(getState(), invoiceNo);
    const late = rows.filter(({ rowId }) => !signed.has(rowId));
    const changed = rows.flatMap((row) => {
      const before = signed.get(row.rowId);
      return before && !isAsSigned(row, before) ? [{ row, before }] : [];
    });
    if (late.length + changed.length === 0) return;
    const raised = changed.flatMap(({ row, before }) => {
      const quantity = roundQuantity(row.quantity - before.quantity);
      return quantity > 0 ? [{ ...row, quantity }] : [];
    });
    const unpaid = [...late, ...raised];
    if (unpaid.length > 0) dispatch(moveUnpaidRows(header, unpaid, 'invoiceSignedMoved'));
    dispatch(takeOffRows(late, invoiceNo, { options: { calculateDiscounts: false } }));
    const restored = changed.map(({ before }) => ({ ...before, invoiceNo }));
    dispatch(editInvoiceRowsBulk(restored, { calculateDiscounts: false }));
    dispatch(submitInvoice(invoiceNo, false, false));
  };

export const signedBillsMiddleware = onActions((action, next, { dispatch }) => {
  const result = next(action);
  for (const invoiceNo of billsIn(action)) dispatch(keepAsSigned(invoiceNo));
  return result;
});
