import { apiError, errorCodeOf, messageOf, wasRefused } from '@/core/api/errors';
import { fetchData, sendData } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { handleCalculateInvoiceSum } from '@/features/billing/operations/sums';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { getOpenInvoiceByInvoiceNo } from '@/features/invoice/operations/readInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';
import { asOrdered } from '@/features/webOrders/rules/orderedRows';
import { isNewOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { acceptEnded, acceptOnce } from './acceptOnce';
import { handleOrderAccept } from './acceptOrder';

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

const warn = (text: string): string => showToaster(text, { type: 'warning', disableTranslate: true });

function refuse(reason: PlainTranslationKey): void {
  warn(`${translate('labels.webOrders.orderAcceptFailed')} - ${translate(reason)}`);
}

/** For these the guest's next order can never join the first one. */
const NEVER_JOINS = new Set([
  'Order_DestinationOrderCancelled',
  'Order_DestinationInvoiceClosed',
  'Order_SourceOrderHasPayments',
]);

class StandsAlone extends Error {}

const hasPayments = (state: RootState, { invoice, invoiceDto }: WebOrder): boolean =>
  !!selectInvoice(state, invoice)?.payments.length || (invoiceDto?.paid ?? 0) > 0;

const hasEnded = (state: RootState, { deliveryStatus, invoice }: WebOrder): boolean =>
  deliveryStatus === WebOrderDeliveryStatus.declined || !!selectInvoice(state, invoice)?.closed;

interface Merged {
  invoice: ServerInvoice;
  addedRowIds: number[];
}

/** Both orders on one bill. When the answer got lost, the bill itself tells what came onto it. */
async function merge(order: WebOrder, first: WebOrder, before: readonly InvoiceRow[]): Promise<Merged> {
  const body = { sourceOrderId: order.orderId, destinationOrderId: first.orderId };
  try {
    return await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
      sendData<Merged>('post', 'SharedOrders/Merge', body, { signal }),
    );
  } catch (error) {
    if (wasRefused(error)) throw error;
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findMerged(order, first, before)).catch(() => null);
    if (!found) throw error;
    return found;
  }
}

async function findMerged(order: WebOrder, first: WebOrder, before: readonly InvoiceRow[]): Promise<Merged | null> {
  const orders = (await fetchData<WebOrder[] | null>('SharedOrders')) ?? [];
  if (orders.some((each) => each.orderId === order.orderId && isNewOrder(each))) return null;
  const invoice = await getOpenInvoiceByInvoiceNo(first.invoice);
  const known = new Set(before.map(({ rowId }) => rowId));
  const addedRowIds = (invoice?.invoiceRows ?? []).map(({ rowId }) => rowId).filter((rowId) => !known.has(rowId));
  return invoice && addedRowIds.length > 0 ? { invoice, addedRowIds } : null;
}

/** The kitchen hears of the new rows alone: what else is on the bill is its waiter's affair. */
const sendToKitchen =
  (invoiceNo: number, addedRowIds: readonly number[], printToKitchen: boolean): ThunkAction =>
  (dispatch, getState) => {
    const added = () => selectInvoiceRows(getState(), invoiceNo).filter(({ rowId }) => addedRowIds.includes(rowId));
    dispatch(
      editInvoiceRowsBulk(asOrdered(added(), selectInvoiceRows(getState(), invoiceNo)), { calculateDiscounts: false }),
    );
    const header = selectInvoice(getState(), invoiceNo);
    if (!printToKitchen || !header || added().length === 0) return;
    dispatch(printRowsToKitchenPrinter(added(), header));
    dispatch(submitInvoice(invoiceNo, false, false));
  };

const findFirst = (state: RootState, { orderId, referenceNo }: WebOrder): WebOrder | undefined =>
  selectWebOrders(state)
    .filter((each) => each.referenceNo === referenceNo && each.orderId !== orderId)
    .toSorted((a, b) => a.orderId - b.orderId)[0];

/** The order to join, once it is accepted. */
const awaitFirst =
  (order: WebOrder, found: WebOrder): ThunkAction<Promise<WebOrder>> =>
  async (_dispatch, getState) => {
    if (hasPayments(getState(), order)) throw new StandsAlone();
    await acceptEnded(found.orderId);
    const first = findFirst(getState(), order) ?? found;
    if (hasEnded(getState(), first)) throw new StandsAlone();
    if (!isNewOrder(first)) return first;
    refuse('labels.webOrders.destinationOrderIsNew');
    throw new Error('Destination order is new');
  };

const join =
  (order: WebOrder, found: WebOrder, printToKitchen: boolean): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const first = await dispatch(awaitFirst(order, found));
    const before = getState();
    const { invoice, addedRowIds } = await merge(order, first, selectInvoiceRows(before, first.invoice));
    const { invoiceNo } = invoice;
    dispatch({ type: 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API', payload: invoice, rowsBefore: before.invoiceRows });
    dispatch(handleCalculateInvoiceSum(invoiceNo));
    if (order.invoice !== invoiceNo) dispatch({ type: 'CLOSE_INVOICES_AFTER_MERGE', invoiceNos: [order.invoice] });
    const { orderId } = order;
    const log = { invoice: first.invoice, description: 'Orders merged', quantity: orderId, actionSum: order.invoice };
    dispatch(addLog(composeLog(PosAction.ordersMerged, log)));
    dispatch(sendToKitchen(invoiceNo, addedRowIds ?? [], printToKitchen));
    dispatch({ type: 'WebOrders/DeleteOrder', orderId });
    return invoiceNo;
  };

function tellFailure({ orderId }: WebOrder, error: unknown): void {
  const message = apiError(error)?.response?.data?.error?.messages?.[0];
  const reason = REASONS.get(message?.errorCode ?? '');
  if (reason) refuse(reason);
  else if (message?.errorCode) warn(translate('labels.webOrders.additionalOrderAcceptFailed'));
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
        return dispatch(handleOrderAccept(order, printToKitchen));
      }
      tellFailure(order, error);
      throw error;
    }
  };
