import { messageOf, wasRefused } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import { saved } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { setting } from '@/features/config/settings';
import { findInvoice, getOpenInvoiceByInvoiceNo } from '@/features/invoice/operations/readInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { ServerInvoice } from '@/features/invoice/types';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { orderedNow, untold } from '@/features/webOrders/rules/orderedRows';
import { isNewOrder, isOrderPreOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { OrderAcceptance, WebOrder } from '@/features/webOrders/types';
import { acceptOnce, isBeingAccepted } from './acceptOnce';
import { acceptSharedOrder } from './acceptSharedOrder';
import { claimOrder, isClaimedElsewhere } from './claimOrder';
import { cookEnded } from './cookEnded';
import { updateDeliveryStatus } from './deliveryStatus';
import type { BillInTurn } from './takeTurn';
import { hasHub, inTurn, readBill } from './takeTurn';

const { inProgress, declined, preOrder, ready } = WebOrderDeliveryStatus;

/** Sees to it that the till holds the order's bill, rows and all. */
const bringBill =
  ({ invoice: invoiceNo }: WebOrder, brought?: ServerInvoice): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    if (selectInvoice(state, invoiceNo) && state.invoiceRows.list.get(invoiceNo)) return;
    const read = () => withTimeLimit(ANSWER_TIME_LIMIT, () => getOpenInvoiceByInvoiceNo(invoiceNo)).catch(() => null);
    const payload = brought ?? (state.offline.online ? await read() : null);
    if (payload) dispatch({ type: 'Socket/GOT_INVOICE', payload });
    if (payload && selectInvoice(getState(), invoiceNo)) return;
    showToaster('labels.webOrders.unableToAcceptOrderNoInvoice', { type: 'warning', i18nOptions: { invoiceNo } });
    throw new Error('Invoice not found');
  };

/** The back office counts the order as accepted: now its bill is worked on. */
const takeOver =
  (order: WebOrder, acceptance: OrderAcceptance): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId, invoice } = order;
    // Without its bill the order would count as accepted, and the kitchen never hear of it.
    await dispatch(bringBill(order));
    const invoiceNo = dispatch(acceptSharedOrder(order, acceptance));
    dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
    // What staff change first is still to be cooked.
    if (acceptance.printToKitchen && setting(getState(), 'autoCloseWebOrders')) {
      void addPosLog(`Auto closing web order ${orderId}, invoice ${invoice}`);
      await dispatch(updateDeliveryStatus(orderId, ready, undefined, false));
    }
    return invoiceNo;
  };

/** What is done with an order while no other till does anything with it. */
type OrderWork = (inTurn: BillInTurn) => ThunkAction<Promise<number | null>>;

const cookPaid =
  ({ invoice: invoiceNo }: WebOrder, { ordered }: OrderAcceptance): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const bill = (await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo)))?.invoice;
    if (!bill || bill.canceled || isClaimedElsewhere(getState(), bill)) return;
    dispatch(cookEnded(bill, (rows) => untold(rows, ordered)));
  };

/** The order is accepted, and this till has tried to do that without ever hearing an answer. */
const finish =
  (order: WebOrder, acceptance: OrderAcceptance): OrderWork =>
  (inTurn) =>
  async (dispatch, getState) => {
    const { orderId } = order;
    const state = getState();
    if (hasHub(state) && inTurn === undefined) throw new Error('Nobody knows who has accepted it');
    const isOpen = inTurn !== null;
    if (isOpen && !(inTurn && isClaimedElsewhere(state, inTurn))) return dispatch(takeOver(order, acceptance));
    if (isOpen) void addPosLog(`Web order ${orderId} was accepted elsewhere while this till had no answer`);
    else await dispatch(cookPaid(order, acceptance));
    dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
    return null;
  };

/** Whoever waits for their turn may have given up by then, and have accepted the order as well. */
const LONG = 5000;

const accept =
  (
    order: WebOrder,
    printToKitchen: boolean,
    inTurn: BillInTurn,
    brought?: ServerInvoice,
  ): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId } = order;
    const began = Date.now();
    await dispatch(bringBill(order, inTurn ?? brought));
    const tellsPlatform = !setting(getState(), 'autoCloseWebOrders');
    if (isOrderPreOrder(order) && isNewOrder(order)) {
      await dispatch(updateDeliveryStatus(orderId, preOrder, undefined, tellsPlatform));
      return null;
    }
    await dispatch(claimOrder(order, inTurn)).catch((error) => {
      throw new OrdersUnread(messageOf(error));
    });
    const acceptance = { printToKitchen, ordered: orderedNow(selectInvoiceRows(getState(), order.invoice)) };
    dispatch({ type: 'WebOrders/ACCEPT_BEGAN', orderId, acceptance });
    await saved().catch(() => {});
    try {
      await dispatch(updateDeliveryStatus(orderId, inProgress, undefined, tellsPlatform));
    } catch (error) {
      if (wasRefused(error)) dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
      throw error;
    }
    const isLate = Date.now() - began > LONG;
    return dispatch(isLate ? finish(order, acceptance)(await readBill(order.invoice)) : takeOver(order, acceptance));
  };

async function logged<R>({ orderId, invoice }: WebOrder, work: Promise<R>): Promise<R> {
  try {
    return await work;
  } catch (error) {
    void addPosErrorLog(`Failed to accept web order ${orderId}(Invoice: ${invoice}): ${messageOf(error)}`);
    throw error;
  }
}

/** The list as the back office has it, without what else the till does with a new one. */
const statusNow = async ({ orderId }: WebOrder): Promise<number | undefined> =>
  (await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<WebOrder[] | null>('SharedOrders')))?.find(
    (each) => each.orderId === orderId,
  )?.deliveryStatus;

const acceptByItself =
  (order: WebOrder, brought?: ServerInvoice): OrderWork =>
  (inTurn) =>
  async (dispatch) => {
    const { orderId, deliveryStatus } = order;
    // Without an answer the order is taken as it came: nobody may be there to press.
    const status = await statusNow(order).catch(() => deliveryStatus);
    if (status === deliveryStatus) return dispatch(accept(order, true, inTurn, brought));
    void addPosLog(`Web order ${orderId} was accepted or declined elsewhere (status ${status})`);
    return null;
  };

/** Nobody could say how the order stands, and nothing was changed. */
export class OrdersUnread extends Error {}

/** Once at a time here, and at one till only. */
const acceptAlone =
  (order: WebOrder, work: OrderWork): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    // Neither would its bill leave this till, nor could another one be heard that accepts it as well.
    if (!getState().offline.online) throw new OrdersUnread('The till is offline');
    const alone = () => dispatch(inTurn(order.invoice, (bill) => dispatch(work(bill))));
    return (await acceptOnce(order, () => logged(order, alone()))) ?? null;
  };

/** For orders that need nobody's word; `brought` is the bill that came along. */
export const acceptWebOrder = (order: WebOrder, brought?: ServerInvoice): ThunkAction<Promise<number | null>> =>
  acceptAlone(order, acceptByItself(order, brought));

const acceptAsItStands =
  (order: WebOrder, printToKitchen: boolean): OrderWork =>
  (inTurn) =>
  async (dispatch, getState) => {
    const { orderId, deliveryStatus } = order;
    await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(loadWebOrders())).catch((error) => {
      throw new OrdersUnread(messageOf(error));
    });
    const state = getState();
    const held = selectWebOrders(state).find((each) => each.orderId === orderId);
    if (held?.deliveryStatus === deliveryStatus) return dispatch(accept(held, printToKitchen, inTurn));
    const begun = state.webOrders.acceptances[orderId];
    if (begun && held?.deliveryStatus === inProgress) {
      // The list may have been long on its way, and another till have accepted the order since.
      const bill = hasHub(state) ? await readBill(held.invoice) : inTurn;
      return dispatch(finish(held, { ...begun, printToKitchen })(bill));
    }
    void addPosLog(`Web order ${orderId} was accepted or declined elsewhere (status ${held?.deliveryStatus})`);
    return null;
  };

/**
 * For whoever presses the button: another cashpoint may have been quicker, and the kitchen would get the order twice.
 * Gives the number of the order's bill; null when there is none to go on with.
 */
export const handleOrderAccept = (order: WebOrder, printToKitchen = true): ThunkAction<Promise<number | null>> =>
  acceptAlone(order, acceptAsItStands(order, printToKitchen));

const WAITING: readonly number[] = [WebOrderDeliveryStatus.new, preOrder];

/** After a fresh list of orders: of those that were declined, or are done with, nothing is left to finish. */
export const forgetAcceptances = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  for (const id of Object.keys(state.webOrders.acceptances)) {
    const orderId = Number(id);
    const status = selectWebOrders(state).find((each) => each.orderId === orderId)?.deliveryStatus ?? declined;
    // The question may still be on its way; should another till accept the order first, its claim will tell.
    const isOpen = status === inProgress || (hasHub(state) && WAITING.includes(status));
    if (!isOpen && !isBeingAccepted(orderId)) dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
  }
};

const acceptedOrder = (state: RootState, orderId: number): WebOrder | undefined =>
  selectWebOrders(state).find((each) => each.orderId === orderId && each.deliveryStatus === inProgress);

/** Orders whose acceptance arrived at the back office, though its answer never came here, still have to reach the kitchen. */
export const unansweredAcceptances: OpenQuestion = {
  about: 'The acceptance of web order',
  waiting: (state) =>
    Object.keys(state.webOrders.acceptances)
      .map(Number)
      .filter((orderId) => !isBeingAccepted(orderId) && acceptedOrder(state, orderId)),
  look: (orderId) => async (dispatch, getState) => {
    const order = acceptedOrder(getState(), orderId);
    const acceptance = getState().webOrders.acceptances[orderId];
    // Whoever wanted to change it first was told that it had failed, and has gone on: nobody would send it to the kitchen.
    const work = order && acceptance && finish(order, { ...acceptance, printToKitchen: true });
    if (work) await dispatch(acceptAlone(order, work));
  },
};
