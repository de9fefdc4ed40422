import { addPosLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { roundQuantity } from '@/core/utils/numbers';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk, editInvoiceRowsBulk, submitInvoiceDispatch } from '@/features/invoice/actions';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { withNewIds } from '@/features/invoice/rules/families';
import { clearPaid, isDeletedForFiscal, isPaid } from '@/features/invoice/rules/rowStatus';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { rowForApi } from '@/features/invoice/rules/wire';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { addOwedInvoice } from '../../operations/addInvoice';
import { addInvoiceRowsToApi, updateRowsToApi } from '../../operations/rowCalls';
import { letGoClosedElsewhere, tellClosedElsewhere } from '../../operations/serverCopies';
import { tellIfPaidElsewhere, tellIfUneven, wasMerged } from '../../operations/settledSum';
import { submitInvoice } from '../../operations/submitInvoice';
import { presentRows, takeOffRows } from '../../operations/takeOffRows';
import { isFromHere, quantityAlong, wentAlong } from '../../operations/unpaidOrders';
import { takesDiscounts } from '../../rules/takesDiscounts';
import { lateOrders } from '../rules/lateOrders';
import { makePartOf } from './splitInvoice';

const asOrdered = (state: RootState, row: InvoiceRow, invoiceNo: number): InvoiceRow => ({
  ...row,
  invoiceNo,
  oldRowId: undefined,
  rowStatus: clearPaid(row.rowStatus),
  discountEnabled: takesDiscounts(state, row),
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

const UNPRICED = { calculateDiscounts: false };

/** A bill as it was when its sending began: what is changed meanwhile goes with the next submission. */
export interface Sending {
  header: Invoice;
  rows: readonly InvoiceRow[];
  signal?: AbortSignal;
}

const isNew = ({ own }: InvoiceRow): boolean => !own.synced;

/** Also what an earlier sending has brought there, which then broke off. */
const mayBeLate = (row: InvoiceRow): boolean =>
  (isNew(row) || !!row.own.lateness) && !isDeletedForFiscal(row.rowStatus);

const isRaised = ({ quantity, own: { before, isEdited } }: InvoiceRow): boolean =>
  isEdited && quantity > (before?.quantity ?? quantity);

/**
 * What was ordered here on a bill that another till has ended: the back office knows whether it had that before, and
 * somebody took it off. What its guest has paid for is no longer taken back.
 */
export const showLateOrders =
  ({ header: { invoiceNo }, rows, signal }: Sending): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const sold = withoutTakenOff(rows);
    const added = sold.filter(isNew);
    if (added.length > 0) await dispatch(addInvoiceRowsToApi(invoiceNo, added, signal));
    const raised = sold.filter((row) => !isNew(row) && isRaised(row));
    if (raised.length > 0) await dispatch(updateRowsToApi(invoiceNo, raised, signal));
  };

interface Ordered {
  invoiceNo: number;
  rows: readonly InvoiceRow[];
}

/** The head that goes after the rows had arrived, though no answer may have told so. */
export const hasLastHead = (state: RootState, { invoiceRows = [], invoiceSum }: ServerInvoice): boolean =>
  getInvoiceSums(invoiceRows as InvoiceRow[], selectSumSettings(state)).invoiceSum === invoiceSum;

/** Those rows of this till that stand on the closed bill though nobody has paid for them, or took them along. */
export function unpaidThere(state: RootState, { invoiceNo, rows }: Ordered, ended: ServerInvoice): ReadonlySet<number> {
  const there = (ended.invoiceRows ?? []) as InvoiceRow[];
  // Whoever took back or merged the bill knew what stood on it by then.
  if (ended.canceled || wasMerged(state, ended)) {
    if (hasLastHead(state, ended)) return new Set();
    const late = new Set(rows.filter((row) => mayBeLate(row) && !wentAlong(state, row)).map(({ rowId }) => rowId));
    return new Set(there.flatMap(({ rowId }) => (late.has(rowId) ? rowId : [])));
  }
  const here = new Map(selectInvoiceRows(state, invoiceNo).map((row) => [row.rowId, row]));
  const known = {
    isOurs: (row: InvoiceRow) => isFromHere(state, row) && !isPaid(here.get(row.rowId)?.rowStatus ?? 0),
    isUnclear: ({ rowId }: InvoiceRow) => rows.some((row) => row.rowId === rowId && !isNew(row) && row.own.isEdited),
  };
  return lateOrders({ rows: there, asked: ended.invoiceSum ?? 0 }, known, selectSumSettings(state));
}

/** What there is of a row beyond the quantity that is paid for elsewhere. */
export const beyond = (row: InvoiceRow, known: number): InvoiceRow[] => {
  const quantity = roundQuantity(row.quantity - known);
  return quantity > 0 ? [{ ...row, quantity, toLogicPrinter: Math.min(quantity, row.toLogicPrinter) }] : [];
};

/** Made more here after another till had merged or voided the bill: that one took along, or gave up, what it was before. */
function raisedTooLate(state: RootState, rows: readonly InvoiceRow[], ended: ServerInvoice): InvoiceRow[] {
  if (hasLastHead(state, ended) || !(ended.canceled || wasMerged(state, ended))) return [];
  return withoutTakenOff(rows).flatMap((row) => {
    const { before, quantityInTime = before?.quantity ?? row.quantity } = row.own;
    const more = beyond(row, Math.max(quantityInTime, quantityAlong(state, row)));
    // Ordered later, it is no part of the dish that went along.
    return more.map((part) => ({ ...part, addedTime: row.lastUpdateTime }));
  });
}

/** Queued, so that an outage doesn't leave them on both bills. */
export const removeThere = (rows: readonly InvoiceRow[]) => {
  const effect = { url: 'Invoices/DeleteInvoiceRow', method: 'PUT', body: rows.map(rowForApi) };
  return { type: 'InvoiceRow/REMOVE_FROM_ENDED_REQUEST', meta: { offline: { effect } } } as const;
};

/** Parts of dishes have moved: whoever ended the bill would charge for all that stands there beyond what it knew. */
const lowerThere =
  (invoiceNo: number, parts: readonly InvoiceRow[]): ThunkAction =>
  (dispatch, getState) => {
    const left = presentRows(getState(), invoiceNo, parts).map(({ rowId, ...row }) => {
      const moved = parts.find((part) => part.rowId === rowId) as InvoiceRow;
      const quantity = roundQuantity(row.quantity - moved.quantity);
      return { invoiceNo, rowId, quantity, toLogicPrinter: row.toLogicPrinter - moved.toLogicPrinter };
    });
    if (left.length === 0) return;
    dispatch(editInvoiceRowsBulk(left, UNPRICED));
    const body = presentRows(getState(), invoiceNo, parts).map(rowForApi);
    const effect = { url: 'Invoices/UpdateInvoiceRow', method: 'PUT', body } as const;
    dispatch({ type: 'InvoiceRow/LOWER_ON_ENDED_REQUEST', meta: { offline: { effect } } });
  };

declare module '@/core/store/actions' {
  interface Actions {
    /** Queues the removal of rows from a bill that another till has ended. */
    'InvoiceRow/REMOVE_FROM_ENDED_REQUEST': object;
    /** The same for what is too much of a dish there. */
    'InvoiceRow/LOWER_ON_ENDED_REQUEST': object;
  }
}

const settleRefusedVoid =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const rows = getState().endedBills.refusedVoids[invoiceNo] ?? [];
    // It counts as voided no longer.
    dispatch(startShiftSync());
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (found && !found.isOpen && !found.invoice.canceled) {
      tellClosedElsewhere(found.invoice);
      const unpaid = unpaidThere(getState(), { invoiceNo, rows }, found.invoice);
      const late = rows.filter(({ rowId }) => unpaid.has(rowId));
      if (late.length > 0) dispatch(removeThere(late));
      // Other changes may have got there before the void, and after the money.
      const left = found.invoice.invoiceRows?.filter((row) => !late.some(({ rowId }) => rowId === row.rowId));
      dispatch(tellIfPaidElsewhere({ ...found.invoice, invoiceRows: left }));
    }
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'refusedVoids' });
  };

/**
 * Bills that were voided here after another till had been paid for them: of what was ordered here the guest may not have
 * been asked for all, and the cooks were told to leave it.
 */
export const refusedVoids: OpenQuestion = {
  about: 'The void that came too late',
  waiting: (state) =>
    Object.keys(state.endedBills.refusedVoids)
      .map(Number)
      .filter((invoiceNo) => !selectInvoice(state, invoiceNo)),
  look: settleRefusedVoid,
};

/** So many bills may have ended elsewhere while this till was sending one. */
const RECENT = 20;

/** The back office has the money that was taken here, and says that another till has ended the bill. */
export const leaveEnded =
  (sending: Sending, ended: ServerInvoice): ThunkAction =>
  (dispatch, getState) => {
    const { header } = sending;
    const { invoiceNo } = header;
    const unpaid = unpaidThere(getState(), { invoiceNo, rows: sending.rows }, ended);
    dispatch(tellIfUneven(header, ended, unpaid));
    const isUnpaid = ({ rowId }: InvoiceRow) => unpaid.has(rowId);
    const held = selectInvoiceRows(getState(), invoiceNo);
    const here = withoutTakenOff(held);
    const isMerged = wasMerged(getState(), ended);
    // Sent before this till knew of the merge, it may have gone along: that shows once the rows come that did.
    const isUnclear = (row: InvoiceRow) => isMerged && isUnpaid(row) && row.own.lateness !== 'sure';
    const unclear = here.filter(isUnclear);
    if (unclear.length > 0) {
      // The oldest of several bills takes in the others, and may have been paid since.
      const { headers, endedElsewhere } = getState().invoices;
      const targets = [...headers.keys(), ...endedElsewhere.slice(-RECENT)].filter((each) => each < invoiceNo);
      const merged = { header, rows: here, unclear: unclear.map(({ rowId }) => rowId), targets, since: Date.now() };
      dispatch({ type: 'EndedBills/MERGED_AWAY', merged });
    }
    const late = here.filter((row) => isUnpaid(row) && !isUnclear(row));
    // One that comes too late as a whole goes along as a whole.
    const goneOn = sending.rows.filter((row) => !isUnpaid(row));
    const raised = raisedTooLate(getState(), goneOn, ended);
    if (late.length + raised.length > 0) dispatch(moveUnpaidRows(header, [...late, ...raised]));
    // Its guest has paid for the others here, maybe before the waiter was done.
    const isWanted = !ended.canceled && !isMerged;
    const paidHere = here.filter((row) => isWanted && !isUnpaid(row) && isFromHere(getState(), row));
    dispatch(printRowsToKitchenPrinter(paidHere, header));
    const { deletedRows = [] } = selectInvoice(getState(), invoiceNo)?.own ?? {};
    const takenOff = [...deletedRows, ...held.filter((row) => !here.includes(row))].filter(isUnpaid);
    if (late.length + takenOff.length > 0) dispatch(removeThere([...late, ...takenOff]));
    // The bill may be sent again: nothing of it moves twice.
    dispatch(takeOffRows([...late, ...unclear], invoiceNo, { options: UNPRICED }));
    dispatch(lowerThere(invoiceNo, raised));
    if (!header.own.isOverThere) dispatch(letGoClosedElsewhere(invoiceNo));
    // More may have been ordered and paid since the sending was asked for.
    const hasMore =
      withoutTakenOff(selectInvoiceRows(getState(), invoiceNo)).some(isNew) ||
      selectInvoice(getState(), invoiceNo)?.payments.length !== header.payments.length;
    if (hasMore) dispatch(submitInvoiceDispatch(invoiceNo));
    else dispatch({ type: 'Socket/DELETE_INVOICE', payload: { invoiceNo } });
  };
