import type { AnyAction } from '@/core/store/actions';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { billsIn } from '../operations/mergedDiscounts';
import { knowsRows, recalculateInvoiceSum } from '../operations/sums';

/** The bill that is about to be queued, or whose sum somebody asks for. */
function invoiceToSum(action: AnyAction): number | undefined {
  if (action.type === 'Invoice/TRIGGER_INVOICE_SUM_CALCULATION') return action.invoiceNo;
  const effect = action.type === 'Invoice/ADD_TO_QUEUE' ? action.meta?.offline?.effect : undefined;
  return effect && 'invoiceNo' in effect ? effect.invoiceNo : undefined;
}

/** What getting the sum of a row needs, where the row leaves it out. */
const NOTHING = { quantity: 0, plannedPrice: 0, discountPrice: 0, vat: 0 };

/** New rows bring the new sum along: an action of its own for it would take each press on a product half as long again. */
function withSum(action: AnyAction, state: RootState): AnyAction {
  if (action.type !== 'InvoiceRow/ADD' && action.type !== 'InvoiceRow/ADD_ROWS_BULK') return action;
  const added = action.type === 'InvoiceRow/ADD' ? [action.params] : action.rows;
  const rows = [...selectInvoiceRows(state, action.invoiceNo), ...added.map((row) => ({ ...NOTHING, ...row }))];
  const { invoiceSum } = getInvoiceSums(rows as InvoiceRow[], selectSumSettings(state));
  return { ...action, invoiceSum };
}

const isSummed = (invoiceNo: number, before: RootState, state: RootState): boolean => {
  const isSame =
    before.invoices.headers.get(invoiceNo) === state.invoices.headers.get(invoiceNo) &&
    before.invoiceRows.list.get(invoiceNo) === state.invoiceRows.list.get(invoiceNo);
  if (isSame) return true;
  const { invoiceSum } = getInvoiceSums(selectInvoiceRows(state, invoiceNo), selectSumSettings(state));
  return selectInvoice(state, invoiceNo)?.invoiceSum === invoiceSum;
};

/**
 * The guest would pay without the rows of another till: a head that was changed here keeps its own sum, and of two that
 * tills sent at once the back office may hold the one that knew less.
 */
const sumWithTheirRows =
  (invoiceNo: number, before: RootState): ThunkAction =>
  (dispatch, getState) => {
    if (isSummed(invoiceNo, before, getState())) return;
    const header = selectInvoice(getState(), invoiceNo);
    const hasRowsHere = [before, getState()].some((state) => knowsRows(state, invoiceNo));
    if (header && !header.closed && hasRowsHere) dispatch(recalculateInvoiceSum(invoiceNo));
  };

/** Keeps the sum in the head of a bill in step with rows that are added here, and with those of others. */
export const invoiceSumMiddleWare = onActions((action, next, { dispatch, getState }) => {
  const asked = invoiceToSum(action);
  const before = getState();
  const header = asked === undefined ? undefined : selectInvoice(before, asked);
  if (header && !header.closed) dispatch(recalculateInvoiceSum(header.invoiceNo));
  const result = next(withSum(action, getState()));
  for (const invoiceNo of billsIn(action)) dispatch(sumWithTheirRows(invoiceNo, before));
  return result;
});
