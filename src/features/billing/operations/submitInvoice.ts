import { PosAction } from '@/core/constants/posActions';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { editInvoiceRowsBulk, submitInvoiceDispatch } from '@/features/invoice/actions';
import { isReservationLinked } from '@/features/invoice/rules/reservation';
import { isSentToBack, setSentToBack } from '@/features/invoice/rules/rowStatus';
import { isEndedElsewhere, mayBeStored } from '@/features/invoice/rules/stored';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceContent } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog, composeLog } from '@/features/logs/rules/composeLog';
import { printKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import { sendRestingTickets } from '@/features/printing/queue/tickets';
import { changeInvoice, stopShowing } from './changeInvoice';
import { removeAllInvoiceDiscountCodes } from './discountCodes';
import { runWaitingDiscounts } from './discountRuns';
import { decrementInvoiceCounter } from './rollBack';

/**
 * Brings a bill to the kitchen and to the back office, with the prices that hold now. `headerOnly` leaves out what a waiter is
 * still ordering.
 */
export const submitInvoice =
  (invoiceNo: number, headerOnly = false, printsOrder = true): ThunkAction =>
  (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    const header = selectInvoice(getState(), invoiceNo);
    // What was ordered on a voided bill is no longer wanted; of one that ended elsewhere that shows when it is sent.
    const isWanted = printsOrder && header && !header.canceled && !isEndedElsewhere(header);
    if (isWanted) dispatch(printKitchenReceipt(invoiceNo));
    dispatch(submitInvoiceDispatch(invoiceNo, headerOnly));
  };

export const editAndSubmitHeader =
  (invoiceNo: number, fields: Partial<InvoiceContent>): ThunkAction =>
  (dispatch) => {
    dispatch(changeInvoice(fields, invoiceNo));
    dispatch(submitInvoice(invoiceNo, true));
  };

/** The waiter has let go of these rows: some rights end with that. */
export const markSentToBack =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const rows = selectInvoiceRows(getState(), invoiceNo).filter(({ rowStatus }) => !isSentToBack(rowStatus));
    const changes = rows.map(({ rowId, rowStatus }) => ({ invoiceNo, rowId, rowStatus: setSentToBack(rowStatus) }));
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
  };

/** For the waiter who presses "Send": also what the kitchen should have had before comes out now. */
export const sendInvoiceToBack =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    dispatch(sendRestingTickets(invoiceNo));
    dispatch(markSentToBack(invoiceNo));
    dispatch(submitInvoice(invoiceNo));
  };

/** This till no longer shows the bill, and whoever opens it next knows how far it was. */
const leave =
  (header: Invoice): ThunkAction =>
  (dispatch) => {
    dispatch(stopShowing(header));
    if (!header.closed && !header.canceled) dispatch(markSentToBack(header.invoiceNo));
  };

/** Sends every bill with unsent changes, such as those of a till that was left in a hurry. */
export const sendPendingInvoices = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  for (const header of [...getState().invoices.headers.values()]) {
    const { invoiceNo, closed, own } = header;
    if (!own.isEdited) continue;
    dispatch(leave(header));
    // What other tills have put on a bill since its end was sent they tell the kitchen themselves.
    const isEndSent = !!closed && own.sentLast?.closed === closed;
    dispatch(submitInvoice(invoiceNo, false, !isEndSent));
  }
};

interface Leaver {
  vxUserId?: number;
}

/** Nothing was ever put on the bill: it is as if it had never been opened. */
export const giveUp =
  (header: Invoice, user: Leaver | null): ThunkAction =>
  (dispatch) => {
    const { invoiceNo, discountCodeUsages } = header;
    if (header.own.awaitsOrder) {
      dispatch(stopShowing(header));
      return;
    }
    const vxUserId = user?.vxUserId ?? null;
    const log = { description: 'Rollback empty invoice', invoice: invoiceNo, vxUserId };
    dispatch(addLog(composeLog(PosAction.rollbackEmptyInvoice, log)));
    dispatch(decrementInvoiceCounter(header)).catch((error) => {
      void addPosLog(`Invoice ${invoiceNo} is given up later: ${error}`);
      dispatch(submitInvoiceDispatch(invoiceNo));
    });
    if (discountCodeUsages?.length) dispatch(removeAllInvoiceDiscountCodes(invoiceNo, discountCodeUsages));
  };

/** For whoever leaves a bill; `isClosing` when this till stops showing it. */
export const handleInvoiceSubmitOnClose =
  (invoiceNo: number, isClosing: boolean, user: Leaver | null): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const header = selectInvoice(state, invoiceNo);
    if (!header) return;
    const rows = selectInvoiceRows(state, invoiceNo);
    const isKnownElsewhere = mayBeStored(header) || header.own.inQueue || header.own.fetching;
    const isWorthKeeping =
      isKnownElsewhere || rows.length > 0 || header.payments.length > 0 || isReservationLinked(header);
    if (!isWorthKeeping) {
      dispatch(giveUp(header, user));
      return;
    }
    const hasRowsElsewhere = rows.length === 0 && !!header.invoiceSum && !header.own.isEdited;
    if (isClosing && !hasRowsElsewhere) dispatch(leave(header));
    dispatch(submitInvoice(invoiceNo));
    if (header.closed) return;
    const description = 'Invoice to back';
    dispatch(addLog(composeInvoiceLog(PosAction.invoiceToBack, header, rows, user, { description })));
  };
