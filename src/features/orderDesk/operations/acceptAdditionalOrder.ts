/*
 * Joins a guest's later order to the bill of their first one, and brings the added rows to the
 * kitchen. Each merge is noted in `webOrders.merges` before the back office is asked, and the note
 * goes only when the merge is taken in, refused or found not to have happened. If the answer is
 * lost, the next press or the next list of orders picks the note up and reads how it ended. All of
 * this runs under `acceptOnce`, so a press and a list can't work on the same order together.
 */
import { apiError, errorCodeOf, messageOf, wasRefused } from '@/core/api/errors';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';
import { asOrdered, untold } from '@/features/webOrders/rules/orderedRows';
import { isNewOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { OrderMerge, WebOrder } from '@/features/webOrders/types';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { acceptEnded, acceptOnce, isBeingAccepted } from './acceptOnce';
import { handleOrderAccept } from './acceptOrder';
import { cookEnded } from './cookEnded';
import type { Merged } from './mergeOrders';
import { findMerged, mergeOf, readMerged, sendMerge, withJoined } from './mergeOrders';

const REASONS = new Map<string, PlainTranslationKey>([
  ['Order_SourceOrderNotNew', 'labels.webOrders.sourceOrderNotNew'],
  ['Order_DestinationOrderCancelled', 'labels.webOrders.destinationOrderCancelled'],
  ['Order_SourceDeliveryPlatformNotX', 'labels.webOrders.sourceDeliveryPlatformNotFudy'],
  ['Order_DestinationDeliveryPlatformNotX', 'labels.webOrders.destinationDeliveryPlatformNotFudy'],
  ['Order_SourceInvoiceClosed', 'labels.webOrders.sourceInvoiceClosed'],
  ['Order_DestinationInvoiceClosed', 'labels.webOrders.destinationInvoiceClosed'],
  ['Order_InvoicesNotRelated', 'labels.webOrders.invoicesNotRelated'],
  ['Order_SourceOrderHasPayments', 'labels.webOrders.sourceOrderHasPayments'],
]);

/** For these the guest's next order can never join the first one. */
const NEVER_JOINS = new Set([
  'Order_DestinationOrderCancelled',
  'Order_DestinationInvoiceClosed',
  'Order_SourceOrderHasPayments',
]);

/**
 * Thrown when joining is out of the question; `handleAdditionalOrderAccept` catches it and accepts
 * the order on its own bill instead.
 */
class StandsAlone extends Error {}

/**
 * Unlike `StandsAlone` this ends the try: staff are told to see to the first order, and the later
 * one may still join it afterwards.
 */
class FirstIsNew extends Error {
  override message = 'Destination order is new';
}

const hasPayments = (state: RootState, { invoice, invoiceDto }: WebOrder): boolean =>
  !!selectInvoice(state, invoice)?.payments.length || (invoiceDto?.paid ?? 0) > 0;

const hasEnded = (state: RootState, { deliveryStatus, invoice }: WebOrder): boolean =>
  deliveryStatus === WebOrderDeliveryStatus.declined || !!selectInvoice(state, invoice)?.closed;

/** The kitchen hears of the new rows alone: what else is on the bill is its waiter's affair. */
const sendToKitchen =
  (invoiceNo: number, addedRowIds: readonly number[], printToKitchen: boolean): ThunkAction =>
  (dispatch, getState) => {
    // A function and not a list, since the edit below changes these rows in the store: what is
    // printed must be read after it.
    const added = () => selectInvoiceRows(getState(), invoiceNo).filter(({ rowId }) => addedRowIds.includes(rowId));
    const changes = asOrdered(untold(added()), selectInvoiceRows(getState(), invoiceNo), printToKitchen);
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
    const header = selectInvoice(getState(), invoiceNo);
    if (!printToKitchen || !header || added().length === 0) return;
    dispatch(printRowsToKitchenPrinter(added(), header));
    dispatch(submitInvoice(invoiceNo, true, false));
  };

/**
 * The lowest order number counts as the first: of 41, 45 and 52 with the same reference, both 45
 * and 52 get 41.
 */
const findFirst = (state: RootState, { orderId, referenceNo }: WebOrder): WebOrder | undefined =>
  selectWebOrders(state)
    .filter((each) => each.referenceNo === referenceNo && each.orderId !== orderId)
    .toSorted((a, b) => a.orderId - b.orderId)[0];

/** The order to join, once it is accepted. */
const awaitFirst =
  (order: WebOrder, found: WebOrder): ThunkAction<Promise<WebOrder>> =>
  async (_dispatch, getState) => {
    if (hasPayments(getState(), order)) throw new StandsAlone();
    // The first order may be in the middle of being accepted here. It is looked up again after the
    // wait, because `found` still has the status from before.
    await acceptEnded(found.orderId);
    const first = findFirst(getState(), order) ?? found;
    if (hasEnded(getState(), first)) throw new StandsAlone();
    if (isNewOrder(first)) throw new FirstIsNew();
    return first;
  };

const takeOntoBill =
  (
    { order: { orderId }, printToKitchen }: OrderMerge,
    { invoice, addedRowIds }: Merged,
    before: RootState,
  ): ThunkAction =>
  (dispatch, getState) => {
    const { invoiceNo } = invoice;
    // The rows must be in the store before `sendToKitchen` looks for them by their ids.
    dispatch({ type: 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API', payload: invoice, rowsBefore: before.invoiceRows });
    const header = selectInvoice(getState(), invoiceNo);
    if (header) dispatch(changeInvoice({ extraInfoJson: withJoined(header, orderId) }, invoiceNo));
    dispatch(sendToKitchen(invoiceNo, addedRowIds ?? [], printToKitchen));
  };

/** The back office has put the later order onto the first bill: now the kitchen hears of it. */
const takeIn =
  (merge: OrderMerge, merged: Merged, before: RootState): ThunkAction<number | null> =>
  (dispatch) => {
    const { order } = merge;
    const { orderId } = order;
    const { invoice, addedRowIds, isOpen = true } = merged;
    const { invoiceNo } = invoice;
    // A bill that has ended is not put back into the till; its added rows are only cooked. A
    // missing `isOpen` counts as open.
    if (isOpen) dispatch(takeOntoBill(merge, merged, before));
    else dispatch(cookEnded(invoice, (rows) => untold(rows.filter(({ rowId }) => addedRowIds.includes(rowId)))));
    // The later order's own bill is closed, unless it is the very bill that the rows were joined
    // to.
    if (order.invoice !== invoiceNo) dispatch({ type: 'CLOSE_INVOICES_AFTER_MERGE', invoiceNos: [order.invoice] });
    const log = { invoice: invoiceNo, description: 'Orders merged', quantity: orderId, actionSum: order.invoice };
    dispatch(addLog(composeLog(PosAction.ordersMerged, log)));
    // Comes after the kitchen step: should that throw, the note remains and the merge can be taken
    // in later.
    dispatch({ type: 'WebOrders/MERGE_ENDED', orderId });
    dispatch({ type: 'WebOrders/DeleteOrder', orderId });
    return isOpen ? invoiceNo : null;
  };

const join =
  (order: WebOrder, found: WebOrder, printToKitchen: boolean): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId } = order;
    const begun = getState().webOrders.merges[orderId];
    const beforeReading = getState();
    // An earlier try may have arrived without its answer. Then its result is taken in, and no
    // second merge is sent.
    const arrived = begun && (await findMerged(begun));
    if (arrived) return dispatch(takeIn({ ...begun, printToKitchen }, arrived, beforeReading));
    const first = await dispatch(awaitFirst(order, found));
    const before = getState();
    // With the same first bill the noted merge is sent again as a second try: noted for bill 210
    // and still 210, it is kept; if the first bill is now 215, a new one is made.
    const isSecondTry = begun?.invoiceNo === first.invoice;
    const merge = isSecondTry ? { ...begun, printToKitchen } : mergeOf(before, order, first, printToKitchen);
    dispatch({ type: 'WebOrders/MERGE_BEGAN', merge });
    // The note should be on the disk before the request leaves, in case the till stops in between.
    // A failed save doesn't hold up the merge.
    await saved().catch(() => {});
    try {
      return dispatch(takeIn(merge, await sendMerge(merge, first, isSecondTry), before));
    } catch (error) {
      // Only a refusal tells that nothing was merged. After any other error the note stays, as the
      // merge may have gone through.
      if (wasRefused(error)) dispatch({ type: 'WebOrders/MERGE_ENDED', orderId });
      throw error;
    }
  };

const finishMerge =
  (merge: OrderMerge): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { orderId } = merge.order;
    const before = getState();
    try {
      // Only reads, and sends no merge: without a result the note is dropped and the kitchen gets
      // nothing.
      const merged = await readMerged(merge);
      if (merged) dispatch(takeIn(merge, merged, before));
      else dispatch({ type: 'WebOrders/MERGE_ENDED', orderId });
    } catch (error) {
      if (wasRefused(error)) dispatch({ type: 'WebOrders/MERGE_ENDED', orderId });
      void addPosErrorLog(`Additional order ${orderId} may not have reached the kitchen: ${messageOf(error)}`);
      // Thrown on so that `acceptOnce` forgets this try; otherwise the next list would find it
      // remembered and skip it for a minute.
      throw error;
    }
  };

/** After a fresh list of orders: one that has left it has joined the first bill, though the answer never came here. */
export const finishMerges = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  const orders = selectWebOrders(state);
  for (const merge of Object.values(state.webOrders.merges)) {
    const { orderId } = merge.order;
    const held = orders.find((order) => order.orderId === orderId);
    // While it stands alone and waits, what was asked may still be on its way.
    if (isBeingAccepted(orderId) || (held && isNewOrder(held))) continue;
    // Still listed but no longer new, the order has gone on by itself, and there is no merge to
    // take in.
    if (held) dispatch({ type: 'WebOrders/MERGE_ENDED', orderId });
    else acceptOnce(merge.order, () => dispatch(finishMerge(merge))).catch(() => {});
  }
};

function tellFailure({ orderId }: WebOrder, error: unknown): void {
  const message = apiError(error)?.response?.data?.error?.messages?.[0];
  const reason =
    error instanceof FirstIsNew ? 'labels.webOrders.destinationOrderIsNew' : REASONS.get(message?.errorCode ?? '');
  const text = reason
    ? `${translate('labels.webOrders.orderAcceptFailed')} - ${translate(reason)}`
    : translate('labels.webOrders.additionalOrderAcceptFailed');
  showToaster(text, { type: 'warning', disableTranslate: true });
  void addPosErrorLog(`Failed to accept additional order ${orderId}: ${message?.text ?? messageOf(error)}`);
}

/**
 * Puts what a guest orders later onto the bill of their first order, and gives the bill's number. Where the first one is
 * done with, or this one is paid already, it becomes an order of its own.
 */
export const handleAdditionalOrderAccept =
  (order: WebOrder, quiet = false, printToKitchen = true): ThunkAction<Promise<number | null | undefined>> =>
  async (dispatch, getState) => {
    const { orderId, referenceNo } = order;
    const first = findFirst(getState(), order);
    // When the till accepts by itself, a missing first order is passed over without a message, and
    // the order stays as it is.
    if (!first && quiet) return undefined;
    if (!first) {
      showToaster('labels.webOrders.mainOrderNotFound', { type: 'warning' });
      void addPosErrorLog(`Additional order ${orderId} accept failed, main order ${referenceNo} not found`);
      throw new Error('Main order not found');
    }
    try {
      return await acceptOnce(order, () => dispatch(join(order, first, printToKitchen)));
    } catch (error) {
      // Its fresh list of orders shows a merge that has arrived after all.
      if (error instanceof StandsAlone || NEVER_JOINS.has(errorCodeOf(error) ?? '')) {
        // `acceptOnce` has already forgotten the failed try, so this second acceptance of the same
        // order isn't skipped as a duplicate.
        return dispatch(handleOrderAccept(order, printToKitchen));
      }
      tellFailure(order, error);
      throw error;
    }
  };
