import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { roundMoney, roundQuantity } from '@/core/utils/numbers';
import { isLater } from '@/core/utils/timeStamps';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';
import { withNewIds } from '@/features/invoice/rules/families';
import { isPaid } from '@/features/invoice/rules/rowStatus';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { addOwedInvoice } from '../../operations/addInvoice';
import { submitInvoice } from '../../operations/submitInvoice';
import { makePartOf } from '../../regrouping/operations/splitInvoice';
import { asUnpaid } from '../../rules/asUnpaid';
import { lateOrders } from '../rules/lateOrders';
import { isFromHere } from './fromHere';
import { removeThere } from './removeThere';
import { quantityBefore, wasGivenUp, wentAlong } from './wasMerged';

const asOrdered = (state: RootState, row: InvoiceRow, invoiceNo: number): InvoiceRow => ({
  ...asUnpaid(state, row),
  invoiceNo,
  oldRowId: undefined,
});

const LONG_TOAST = 30_000;

/** Gives rows of a bill that was paid without them one of their own, or nobody would ever pay for them. */
export const moveUnpaidRows =
  (
    ended: Invoice,
    unpaid: readonly InvoiceRow[],
    why: 'invoiceUnpaidMoved' | 'invoiceSignedMoved' | 'invoiceLeftMoved' = 'invoiceUnpaidMoved',
  ): ThunkAction =>
  (dispatch, getState) => {
    const { invoiceNo: from, tableId, vxUserId, invoiceDineMode } = ended;
    const { serviceCharge } = getState().config;
    // Each bill works out its own service charge, and gets none for that alone.
    const sold = unpaid.filter(({ productId }) => productId !== serviceCharge?.productId);
    if (sold.length === 0) return;
    const to = dispatch(addOwedInvoice(tableId, vxUserId, invoiceDineMode));
    dispatch(makePartOf(ended, to));
    const copies = withNewIds(sold, dispatch(takeRowIds(sold.length))).map((row) => asOrdered(getState(), row, to));
    dispatch(addRowsBulk(copies, to));
    dispatch({ type: 'Printing/ORDER_WENT_ON', from, to });
    dispatch(submitInvoice(to));
    void addPosLog(`Invoice ${from} ended without ${sold.length} rows, which are on ${to} now`);
    const i18nOptions = { from, to };
    showToaster(`labels.invoice.${why}`, { type: 'warning', duration: LONG_TOAST, i18nOptions });
  };

export const isNew = ({ own }: InvoiceRow): boolean => !own.synced;

/** Also what an earlier sending has brought there, which then broke off. */
const mayBeLate = (row: InvoiceRow): boolean => isNew(row) || !!row.own.lateness;

interface Ordered {
  invoiceNo: number;
  rows: readonly InvoiceRow[];
}

/**
 * What the last head of the bill counts, if it went after these rows had arrived, though no answer may have told so. Its sum
 * alone doesn't tell: another dish for the same price may have come and one gone since. What has just been `sent` from here
 * it doesn't know, even if it is younger: it leaves out what a waiter is still ordering.
 */
export function countedThere(
  state: RootState,
  ended: ServerInvoice,
  sent: readonly InvoiceRow[] = [],
): ReadonlySet<number> {
  const marks = new Map(sent.map(({ rowId, own }) => [rowId, own]));
  const known = ((ended.invoiceRows ?? []) as InvoiceRow[]).flatMap((row) => {
    const { synced = true, before } = marks.get(row.rowId) ?? {};
    return synced && !isLater(row.addedTime, ended.lastUpdateTime) ? { ...row, ...before } : [];
  });
  const { invoiceSum } = getInvoiceSums(known, selectSumSettings(state));
  return new Set(roundMoney(invoiceSum) === roundMoney(ended.invoiceSum) ? known.map(({ rowId }) => rowId) : []);
}

/** Those rows of this till that stand on the closed bill though nobody has paid for them, or took them along. */
export function unpaidThere(state: RootState, { invoiceNo, rows }: Ordered, ended: ServerInvoice): ReadonlySet<number> {
  const there = (ended.invoiceRows ?? []) as InvoiceRow[];
  if (wasGivenUp(state, ended)) {
    const counted = countedThere(state, ended, rows);
    const isLate = (row: InvoiceRow) => mayBeLate(row) && !counted.has(row.rowId) && !wentAlong(state, row);
    const late = new Set(rows.filter(isLate).map(({ rowId }) => rowId));
    return new Set(withoutTakenOff(there).flatMap(({ rowId }) => (late.has(rowId) ? rowId : [])));
  }
  const here = new Map(selectInvoiceRows(state, invoiceNo).map((row) => [row.rowId, row]));
  const known = {
    isOurs: (row: InvoiceRow) => isFromHere(state, row) && !isPaid(here.get(row.rowId)?.rowStatus ?? 0),
    isUnclear: ({ rowId }: InvoiceRow) => rows.some((row) => row.rowId === rowId && !isNew(row) && row.own.isEdited),
  };
  return lateOrders({ rows: there, asked: ended.invoiceSum ?? 0 }, known, selectSumSettings(state));
}

/**
 * What was on its way to a bill that another till had ended by then leaves it again: here the bill was voided, or merged
 * into another one, on which that stands as well.
 */
export const takeBackLate =
  (ended: ServerInvoice, rows: readonly InvoiceRow[]): ThunkAction<readonly InvoiceRow[]> =>
  (dispatch, getState) => {
    const unpaid = unpaidThere(getState(), { invoiceNo: ended.invoiceNo, rows }, ended);
    const late = rows.filter(({ rowId }) => unpaid.has(rowId));
    if (late.length > 0) dispatch(removeThere(late));
    return late;
  };

/** What there is of a row beyond the quantity that is paid for elsewhere. */
export const beyond = (row: InvoiceRow, known: number): InvoiceRow[] => {
  const quantity = roundQuantity(row.quantity - known);
  return quantity > 0 ? [{ ...row, quantity, toLogicPrinter: Math.min(quantity, row.toLogicPrinter) }] : [];
};

/** Made more here after another till had merged or voided the bill: that one took along, or gave up, what it was before. */
export function raisedSince(row: InvoiceRow, along = quantityBefore(row)): InvoiceRow[] {
  const more = beyond(row, along);
  // Ordered later, it is no part of the dish that went along.
  return more.map((part) => ({ ...part, addedTime: row.lastUpdateTime }));
}
