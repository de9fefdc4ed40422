import { messageOf, wasRefused } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import { selectAreDataAway } from '@/core/store/heldData';
import { perStore } from '@/core/store/holder';
import { saved } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { untilState } from '@/core/store/untilState';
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
import { selectIsAtKitchen, selectWebOrders } from '@/features/webOrders/selectors';
import type { OrderAcceptance, WebOrder } from '@/features/webOrders/types';
import { acceptOnce, isBeingAccepted } from './acceptOnce';
import { acceptSharedOrder } from './acceptSharedOrder';
import { claimOrder, cookOf, cooksEnded, isCookUnknown, takeBackClaim } from './claimOrder';
import { cookEnded } from './cookEnded';
import { updateDeliveryStatus } from './deliveryStatus';
import type { BillInTurn } from './takeTurn';
import { inTurn, readBill } from './takeTurn';

const { inProgress, declined, preOrder, ready } = WebOrderDeliveryStatus;

const wasVoidedHere = (state: RootState, invoiceNo: number): boolean => !!selectInvoice(state, invoiceNo)?.canceled;

/** A waiter has voided the bill, or put it together with another one, which the back office needn't know yet. */
const isOverHere = (state: RootState, invoiceNo: number): boolean =>
  wasVoidedHere(state, invoiceNo) ||
  (!state.invoices.headers.has(invoiceNo) && state.invoices.endedHere.includes(invoiceNo));

/** Sees to it that the till holds the order's bill, rows and all. */
const bringBill =
  ({ invoice: invoiceNo }: WebOrder, brought?: ServerInvoice): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    if (selectInvoice(state, invoiceNo) && state.invoiceRows.list.get(invoiceNo)) return;
    const read = () => withTimeLimit(ANSWER_TIME_LIMIT, () => getOpenInvoiceByInvoiceNo(invoiceNo)).catch(() => null);
    const payload = brought ?? (state.offline.online ? await read() : null);
    if (payload && !isOverHere(getState(), invoiceNo)) dispatch({ type: 'Socket/GOT_INVOICE', payload });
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

/** Its dishes are all that is left to see to, once the bill has ended. */
const cookAlone =
  ({ invoice: invoiceNo }: WebOrder, acceptance: OrderAcceptance): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // The answer may be from before the void, and the bill have left the till by the time it comes.
    if (wasVoidedHere(getState(), invoiceNo)) return;
    const bill = (await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo)))?.invoice;
    if (!bill || bill.canceled || !cooksEnded(getState(), bill, acceptance)) return;
    dispatch(cookEnded(bill, (rows) => untold(rows, acceptance.ordered)));
  };

class Undecided extends Error {
  constructor(readonly pos: number) {
    super(`Cashpoint ${pos} may cook it, and has yet to say so`);
  }
}

/** The order is accepted, by this till or by another one that did it at the same time: the bill tells who cooks. */
const finish =
  (order: WebOrder, acceptance: OrderAcceptance): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId } = order;
    // All data may just be loaded anew: without the printers no cook would hear of it.
    await untilState((state) => !selectAreDataAway(state));
    const bill = await readBill(order.invoice);
    const cook = bill && !acceptance.isOnlyClaimed ? cookOf(getState(), bill) : 'elsewhere';
    if (cook === 'here' && !isOverHere(getState(), order.invoice)) return dispatch(takeOver(order, acceptance));
    if (cook === 'undecided') throw new Undecided(bill?.extraInfoJson?.webOrder?.claimedIn ?? 0);
    if (!bill || cook === 'here') await dispatch(cookAlone(order, acceptance));
    else if (isCookUnknown(bill)) {
      // A copy that another till sent before may bring the claim back, and whoever cooks would wait for this one.
      await dispatch(takeBackClaim(bill));
      // The claim itself may have come twice, and wiped from the bill who cooks: what was heard of that holds.
      if (!selectIsAtKitchen(getState(), order.invoice)) return null;
    }
    void addPosLog(`Web order ${orderId} was accepted elsewhere, or its bill has ended`);
    dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
    return null;
  };

/** The list as the back office has it, without what else the till does with a new one. */
const statusNow = async ({ orderId }: WebOrder): Promise<number | undefined> =>
  (await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<WebOrder[] | null>('SharedOrders')))?.find(
    (each) => each.orderId === orderId,
  )?.deliveryStatus;

/** On the disk before anything is asked of the back office: the till may die, or never hear the answer. */
const note =
  ({ orderId }: WebOrder, acceptance: OrderAcceptance): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'WebOrders/ACCEPT_BEGAN', orderId, acceptance });
    await saved().catch(() => {});
  };

/** Gives whether the order still waits for somebody, now that this till's claim is on its bill. */
const claim =
  (order: WebOrder, acceptance: OrderAcceptance, inTurn: BillInTurn): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    await dispatch(note(order, acceptance));
    try {
      await dispatch(claimOrder(order, inTurn));
      return (await statusNow(order)) === order.deliveryStatus;
    } catch (error) {
      throw new OrdersUnread(messageOf(error));
    }
  };

const moveOn =
  ({ orderId }: WebOrder, status: number): ThunkAction<Promise<void>> =>
  (dispatch, getState) =>
    dispatch(updateDeliveryStatus(orderId, status, undefined, !setting(getState(), 'autoCloseWebOrders')));

const ask =
  (order: WebOrder, acceptance: OrderAcceptance): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await dispatch(note(order, acceptance));
    try {
      await dispatch(moveOn(order, inProgress));
    } catch (error) {
      if (wasRefused(error)) await dispatch(note(order, { ...acceptance, isOnlyClaimed: true }));
      throw error;
    }
  };

const accept =
  (
    order: WebOrder,
    printToKitchen: boolean,
    inTurn: BillInTurn,
    brought?: ServerInvoice,
  ): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    await dispatch(bringBill(order, inTurn ?? brought));
    if (isOrderPreOrder(order) && isNewOrder(order)) {
      await dispatch(moveOn(order, preOrder));
      return null;
    }
    const ordered = () =>
      selectIsAtKitchen(getState(), order.invoice) ? {} : orderedNow(selectInvoiceRows(getState(), order.invoice));
    const acceptance = () => ({ printToKitchen, ordered: ordered() });
    const claimed = { ...acceptance(), isOnlyClaimed: true };
    const { isOnlyClaimed } = getState().webOrders.acceptances[order.orderId] ?? claimed;
    // Should an earlier try still arrive, another till may have found its own claim by then: no second one may hide that.
    const isFree = !isOnlyClaimed || (await dispatch(claim(order, claimed, inTurn)));
    if (!isFree) return dispatch(finish(order, claimed));
    const asked = acceptance();
    await dispatch(ask(order, asked));
    return dispatch(finish(order, asked));
  };

async function logged<R>({ orderId, invoice }: WebOrder, work: Promise<R>): Promise<R> {
  try {
    return await work;
  } catch (error) {
    void addPosErrorLog(`Failed to accept web order ${orderId}(Invoice: ${invoice}): ${messageOf(error)}`);
    throw error;
  }
}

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
    if (begun && held?.deliveryStatus === inProgress) return dispatch(finish(held, { ...begun, printToKitchen }));
    void addPosLog(`Web order ${orderId} was accepted or declined elsewhere (status ${held?.deliveryStatus})`);
    return null;
  };

/**
 * For whoever presses the button: another cashpoint may have been quicker, and the kitchen would get the order twice.
 * Gives the number of the order's bill; null when there is none to go on with.
 */
export const handleOrderAccept = (order: WebOrder, printToKitchen = true): ThunkAction<Promise<number | null>> =>
  acceptAlone(order, acceptAsItStands(order, printToKitchen));

const UNFINISHED: readonly number[] = [WebOrderDeliveryStatus.new, preOrder, inProgress];

/** After a fresh list of orders: of those that were declined, or are done with, nothing is left to finish. */
export const forgetAcceptances = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  for (const id of Object.keys(state.webOrders.acceptances)) {
    const orderId = Number(id);
    const status = selectWebOrders(state).find((each) => each.orderId === orderId)?.deliveryStatus ?? declined;
    // The question may still be on its way; should another till accept the order first, the bill will tell.
    if (!UNFINISHED.includes(status) && !isBeingAccepted(orderId))
      dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
  }
};

const acceptedOrder = (state: RootState, orderId: number): WebOrder | undefined =>
  selectWebOrders(state).find((each) => each.orderId === orderId && each.deliveryStatus === inProgress);

/** On a steady line half a minute lies between them. */
const MOST_LOOKS = 4;
const looks = perStore(() => new Map<number, number>());

/** The other till may be broken, and nobody have heard of the order. */
function tellIfLong({ orderId, invoice: invoiceNo }: WebOrder, { pos }: Undecided): void {
  const count = (looks().get(orderId) ?? 0) + 1;
  looks().set(orderId, count);
  if (count !== MOST_LOOKS) return;
  showToaster('labels.webOrders.mayNotBeCooked', { type: 'error', untilRead: true, i18nOptions: { invoiceNo, pos } });
}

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
    if (!order || !acceptance) return;
    // Whoever wanted to change it first was told that it had failed, and has gone on: nobody would send it to the kitchen.
    const work = async () => {
      await logged(order, dispatch(finish(order, { ...acceptance, printToKitchen: true })));
      if (getState().webOrders.acceptances[orderId]) throw new Error('Nobody has said yet that they cook it');
    };
    try {
      await acceptOnce(order, work);
    } catch (error) {
      if (error instanceof Undecided) tellIfLong(order, error);
      throw error;
    }
  },
};
