import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';
import { addInvoiceRowsToApi, updateRowsToApi } from '../../operations/rowCalls';
import { letGoClosedElsewhere } from '../../operations/serverCopies';
import { takeOffRows } from '../../operations/takeOffRows';
import { isFromHere } from './fromHere';
import { mergedAwayOf } from './mergedAway';
import { lowerThere, removeThere } from './removeThere';
import { tellIfUneven } from './settledSum';
import { countedThere, isNew, moveUnpaidRows, raisedSince, unpaidThere } from './unpaidRows';
import { quantityAlong, wasGivenUp, wasMerged } from './wasMerged';

/** A bill as it was when its sending began: what is changed meanwhile goes with the next submission. */
export interface Sending {
  header: Invoice;
  rows: readonly InvoiceRow[];
  signal?: AbortSignal;
}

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
    const raised = sold.filter(isRaised);
    if (raised.length > 0) await dispatch(updateRowsToApi(invoiceNo, raised, signal));
  };

function raisedTooLate(
  state: RootState,
  { rows }: Sending,
  ended: ServerInvoice,
  unpaid: ReadonlySet<number>,
): InvoiceRow[] {
  if (!wasGivenUp(state, ended)) return [];
  const counted = countedThere(state, ended, rows);
  // One that comes too late as a whole goes along as a whole.
  const goneOn = rows.filter(({ rowId }) => !unpaid.has(rowId));
  return withoutTakenOff(goneOn).flatMap((row) => {
    const inTime = counted.has(row.rowId) ? (row.own.before?.quantity ?? row.quantity) : 0;
    return raisedSince(row, Math.max(inTime, quantityAlong(state, row, rows)));
  });
}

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
      dispatch({ type: 'EndedBills/MERGED_AWAY', merged: mergedAwayOf(getState(), header, here, unclear) });
    }
    const late = here.filter((row) => isUnpaid(row) && !isUnclear(row));
    const raised = raisedTooLate(getState(), sending, ended, unpaid);
    const isWanted = !ended.canceled && !isMerged;
    // It is sold there as long as it stands on a paid bill.
    if (isWanted && late.length > 0) dispatch({ type: 'EndedBills/TOO_LATE', header, rows: late });
    else if (late.length + raised.length > 0) dispatch(moveUnpaidRows(header, [...late, ...raised]));
    // Its guest has paid for the others here, maybe before the waiter was done.
    const paidHere = here.filter((row) => isWanted && !isUnpaid(row) && isFromHere(getState(), row));
    dispatch(printRowsToKitchenPrinter(paidHere, header));
    const { deletedRows = [] } = selectInvoice(getState(), invoiceNo)?.own ?? {};
    const takenOff = [...deletedRows, ...held.filter((row) => !here.includes(row))].filter(isUnpaid);
    const leaving = isWanted ? takenOff : [...late, ...takenOff];
    if (leaving.length > 0) dispatch(removeThere(leaving));
    // The bill may be sent again: nothing of it moves twice. More of a dish is for this till to charge, whether the dish itself
    // went along or not.
    dispatch(lowerThere(invoiceNo, [...raised, ...unclear.flatMap((row) => raisedSince(row))]));
    dispatch(takeOffRows([...late, ...unclear], invoiceNo, { wentOn: true, options: { calculateDiscounts: false } }));
    if (!header.own.isOverThere) dispatch(letGoClosedElsewhere(invoiceNo));
    // More may have been ordered and paid since the sending was asked for.
    const hasMore =
      withoutTakenOff(selectInvoiceRows(getState(), invoiceNo)).some(isNew) ||
      selectInvoice(getState(), invoiceNo)?.payments.length !== header.payments.length;
    if (hasMore) dispatch(submitInvoiceDispatch(invoiceNo));
    else dispatch({ type: 'Socket/DELETE_INVOICE', payload: { invoiceNo } });
  };
