import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import { generateQueueNo } from '@/features/counters/operations/queueNumber';
import { editRows } from '@/features/invoice/actions';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { sendToKDS } from '@/features/kds/actions';
import { handleAddLogsBulk } from '@/features/logs/actions';
import { translate } from '@/translations/translate';
import { defaultKitchenReceiptLayout } from '../layout/defaults/kitchen';
import type { KeywordMap } from '../layout/keywords';
import { printQueueNumberReceipt } from '../operations/cashSlips';
import { buildKitchenReceipt } from '../receipt/buildReceipt';
import { guestNumbers } from '../receipt/invoiceInfo';
import { KITCHEN_LAYOUT, layoutOf, tokensOf } from '../receipt/layouts';
import type { ReceiptLayout } from '../types';
import { composePrintingInfo } from './composePrintingInfo';
import { displayOrder } from './displayOrder';
import { orderKeywords } from './keywords';
import { kitchenLogs } from './kitchenLogs';
import type { TicketRoute } from './routes';
import { ticketRoute } from './routes';
import type { KitchenOrder, KitchenTicket, KitchenTicketRow } from './types';
import { tellUnreachable } from './unreachable';

/** A ticket, and what leads from it to a cook: a printer, a display beside it, both or neither. */
interface Delivery {
  ticket: KitchenTicket;
  route: TicketRoute | null;
  isDisplayed: boolean;
}

/** A layout without a word would send the cooks nothing, and the order would count as told. */
function kitchenLayoutOf(state: RootState): ReceiptLayout {
  const own = layoutOf(state, KITCHEN_LAYOUT);
  return own && tokensOf(own).length > 0 ? own : defaultKitchenReceiptLayout;
}

const reachesCook = ({ route, isDisplayed }: Delivery): boolean => route !== null || isDisplayed;

const deliveriesOf = (state: RootState, { rows }: KitchenOrder): Delivery[] =>
  composePrintingInfo(state, rows).map((ticket) => ({
    ticket,
    route: ticketRoute(state, ticket),
    isDisplayed: !!ticket.printer.destinationScreen,
  }));

/** How many tickets of an order come out here; 0 is an answer too. */
export const getNumberOfKitchenReceiptsToPrint = (state: RootState): number => setting(state, 'kitchenPrintCount');

/** An order without a table gets a number by which its guest is called; not when no cook would hear of it. */
const drawQueueNumber =
  (invoiceNo: number, deliveries: readonly Delivery[]): ThunkAction<string> =>
  (dispatch) => {
    if (!deliveries.some(reachesCook)) return '';
    const queueNumber = dispatch(generateQueueNo(invoiceNo)) ?? '';
    if (queueNumber) dispatch(printQueueNumberReceipt(queueNumber, invoiceNo));
    return queueNumber;
  };

/** What the other printers make of the same order, so that all of it is ready at once. */
function rowsOfOthers({ printer, rows }: KitchenTicket, tickets: readonly KitchenTicket[]): KitchenTicketRow[] {
  if (printer.disableOtherPrinterRows) return [];
  const seen = new Set(rows.map(({ row }) => row.rowId));
  return tickets
    .filter((ticket) => !ticket.printer.hideFromOtherPrinters)
    .flatMap((ticket) => ticket.rows)
    .filter(({ row }) => !seen.has(row.rowId) && !!seen.add(row.rowId))
    .sort((a, b) => a.row.rowId - b.row.rowId);
}

const nameOf = ({ invoice, isCancel }: KitchenOrder): string => {
  const { invoiceNo, tableId } = invoice;
  const name = translate(isCancel ? 'labels.receipts.cancelledOrderOf' : 'labels.receipts.orderOf', { invoiceNo });
  return tableId ? `${name} (${translate('labels.numbered.table', { number: tableId })})` : name;
};

interface Paper {
  layout: ReceiptLayout;
  keywords: KeywordMap;
  others: readonly KitchenTicketRow[];
  name: string;
  isCancel: boolean;
}

/** The rows count as known to the kitchen once the ticket is on its way; one that can't be printed leaves them. */
const deliver =
  ({ ticket, route, isDisplayed }: Delivery, invoiceNo: number, paper: Paper): ThunkAction =>
  (dispatch, getState) => {
    const { printer, rows, sumRows } = ticket;
    if (route) {
      const keywords: KeywordMap = {
        ...paper.keywords,
        '{KitchenPrinterName}': printer.kitchenPrinterName ?? '',
        '{clientCode}': guestNumbers(getInvoiceClientIds(rows.map(({ row }) => row))),
        beepEnabled: route.beeps,
        sumRows,
        allPrintersRows: paper.others,
      };
      const receipt = buildKitchenReceipt(paper.layout, rows, keywords, route);
      const takesBack = paper.isCancel || rows.some(({ printQuantity }) => printQuantity < 0);
      const params = { name: paper.name, ofBill: invoiceNo, ...(takesBack ? { takesBack } : {}) };
      dispatch(route.send(receipt, params, getNumberOfKitchenReceiptsToPrint(getState())));
    } else if (!isDisplayed) {
      tellUnreachable(invoiceNo, paper.name, printer);
      return;
    }
    const rowIds = rows.map(({ row }) => row.rowId);
    dispatch(editRows({ toLogicPrinter: 0 }, rowIds, invoiceNo, false));
  };

/** Brings an order, or its cancellation, to all who make a part of it. Gives the rows whose deletion is on record. */
export const printOrder =
  (order: KitchenOrder): ThunkAction<number[]> =>
  (dispatch, getState) => {
    const state = getState();
    const { invoice, isCancel } = order;
    const deliveries = deliveriesOf(state, order);
    if (deliveries.length === 0) return [];
    const layout = kitchenLayoutOf(state);
    const tokens = tokensOf(layout);
    const queueNumber = dispatch(drawQueueNumber(invoice.invoiceNo, deliveries));
    const keywords = orderKeywords(state, order, tokens, queueNumber);
    const tickets = tokens.includes('{otherPrinterRows}') ? deliveries.map(({ ticket }) => ticket) : [];
    const deleted = new Set<number>();
    for (const delivery of deliveries) {
      const others = rowsOfOthers(delivery.ticket, tickets);
      dispatch(deliver(delivery, invoice.invoiceNo, { layout, keywords, others, name: nameOf(order), isCancel }));
      // What stays untold is tried again with each submission, and goes on record once it is told.
      const isOnRecord = isCancel || reachesCook(delivery);
      const logs = isOnRecord ? kitchenLogs(delivery.ticket.rows, isCancel, deleted) : [];
      if (logs.length > 0) dispatch(handleAddLogsBulk(logs));
    }
    const displayed = deliveries.filter(({ isDisplayed }) => isDisplayed);
    if (displayed.length > 0) {
      const orderOf = ({ ticket }: Delivery) => displayOrder(state, ticket, { invoice, queueNumber, isCancel });
      dispatch(sendToKDS(displayed.map(orderOf)));
    }
    void addPosLog(`KitchenPrinterActions.printRowsToKitchenPrinter => ${nameOf(order)}: ${deliveries.length} tickets`);
    return [...deleted];
  };
