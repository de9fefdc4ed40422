/*
 * Watches actions as they pass through the store and starts the web order work that follows from
 * them. The action goes to the reducers first; the state from before it is kept for the steps that
 * need a bill as it was. A fresh list of orders, or bills loaded with their rows, leads to a pass
 * over the orders that wait, while a single order from the socket is handled alone. Both ways ask
 * the same rule whether the till may accept, and neither holds up the action.
 */
import { addPosErrorLog } from '@/core/log/appLogger';
import type { AnyAction } from '@/core/store/actions';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { billsIn } from '@/features/billing/operations/mergedDiscounts';
import { setting } from '@/features/config/settings';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { ServerInvoice } from '@/features/invoice/types';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { playNotificationSoundOnNewOrder } from '@/features/webOrders/operations/newOrderSound';
import { isAdditionalOrder, isNewOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderAutoAcceptConf } from '@/features/webOrders/rules/orderStates';
import { selectWebOrderOfInvoice, selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { finishMerges, handleAdditionalOrderAccept } from './operations/acceptAdditionalOrder';
import { acceptWebOrder, forgetAcceptances } from './operations/acceptOrder';
import { noteUnknownOrders } from './operations/unknownOrders';

const isPaid = ({ payments, invoiceSum = 0 }: Partial<ServerInvoice>): boolean =>
  getToPaySum({ payments: payments ?? [], invoiceSum }) <= 0;

/** Only the cashpoint that the back office has chosen accepts by itself. */
function mayAccept(state: RootState, { autoConfirm }: WebOrder, bill: Partial<ServerInvoice>): boolean {
  // This switch outranks the rest: with it off, even an order with `autoConfirm` waits for staff.
  // With it on, `autoConfirm` is enough whatever the mode says.
  if (!state.config.shouldAutoAcceptWebOrders) return false;
  const mode = setting(state, 'autoAcceptWebOrder');
  const isWanted = mode === WebOrderAutoAcceptConf.all || (mode === WebOrderAutoAcceptConf.fullyPaid && isPaid(bill));
  return autoConfirm === true || isWanted;
}

/** The order stays new when it can't be accepted: staff see it waiting, and who tried has told them why. */
const accept =
  (order: WebOrder, orders: readonly WebOrder[], bill?: ServerInvoice): ThunkAction =>
  (dispatch) => {
    const accepted: Promise<unknown> = isAdditionalOrder(order, orders)
      ? dispatch(handleAdditionalOrderAccept(order, true))
      : dispatch(acceptWebOrder(order, bill));
    // Nobody awaits this promise, so a failure has to end here, in the log.
    accepted.catch((error) => void addPosErrorLog(`Web order ${order.orderId} was not accepted by itself: ${error}`));
  };

const acceptThoseWaiting = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  const orders = selectWebOrders(state);
  // A guest's next order joins their first one.
  for (const order of orders.toSorted((a, b) => +isAdditionalOrder(a, orders) - +isAdditionalOrder(b, orders))) {
    // Header and rows must both be in the till. An order whose rows are still missing is passed
    // over, and gets its turn when `Invoice/LOAD_WITH_ROWS_SUCCESS` brings another pass.
    const bill = selectInvoice(state, order.invoice);
    const isHere = bill && state.invoiceRows.list.get(order.invoice);
    if (isHere && isNewOrder(order) && mayAccept(state, order, bill)) dispatch(accept(order, orders));
  }
};

const receive =
  (order: WebOrder): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const { invoiceWithRows } = order;
    if (!isNewOrder(order) || !invoiceWithRows) return;
    dispatch(playNotificationSoundOnNewOrder());
    // The bill goes along because the till may not hold it yet; accepting can then store this one
    // instead of asking for it.
    if (mayAccept(state, order, invoiceWithRows)) dispatch(accept(order, selectWebOrders(state), invoiceWithRows));
  };

/** The bill that has ended at the back office, and leaves the till. */
function endedBill(action: AnyAction): number | undefined {
  if (action.type === 'Socket/DELETE_INVOICE') return action.payload.invoiceNo;
  const hasArrived = action.type === 'Invoice/SUBMIT_SUCCESS' || action.type === 'Invoice/UPDATE_SUCCESS';
  return hasArrived && action.isInvoiceClosed ? action.invoiceNo : undefined;
}

/**
 * Without its bill an order shows the sums that it came with, from before it was paid here: whoever hands it over would ask
 * for the money again.
 */
const readSums =
  (invoiceNo: number, before: RootState): ThunkAction =>
  (dispatch, getState) => {
    const order = selectWebOrderOfInvoice(getState(), invoiceNo);
    if (!order) return;
    const { invoiceSum, paid } = order.invoiceDto ?? {};
    // The bill may have left the state by now, so its last sum comes from `before`. An order that
    // came with sum 30 and paid 0 is read again; with 30 and 30 on a bill of 30 nothing is out of
    // date.
    const sum = selectInvoice(before, invoiceNo)?.invoiceSum ?? invoiceSum;
    if (invoiceSum !== undefined && invoiceSum === sum && paid === sum) return;
    dispatch(loadWebOrders()).catch((error) => void addPosErrorLog(`The sums of web orders were not read: ${error}`));
  };

/** Tells of new web orders, and accepts those that need nobody's word. */
export const webOrdersMiddleware: Middleware = onActions((action, next, { dispatch, getState }) => {
  // Has to be read ahead of `next`, which lets the reducers change or remove the bills.
  const before = getState();
  const result = next(action);
  const told = billsIn(action);
  if (told.length > 0) dispatch(noteUnknownOrders(told, before));
  const ended = endedBill(action);
  if (ended !== undefined) dispatch(readSums(ended, before));
  if (action.type === 'WebOrders/LOAD_WEB_ORDERS_SUCCESS') {
    dispatch(forgetAcceptances());
    dispatch(finishMerges());
  }
  // Comes after the reducers, so the pass sees the new list or rows. Repeated passes do no harm to
  // an order already being accepted: `acceptOnce` skips it.
  if (action.type === 'WebOrders/LOAD_WEB_ORDERS_SUCCESS' || action.type === 'Invoice/LOAD_WITH_ROWS_SUCCESS') {
    dispatch(acceptThoseWaiting());
  } else if (action.type === 'WebOrders/SOCKET_GOT_WEB_ORDER' && action.isInsert) {
    dispatch(receive(action.order));
  }
  return result;
});
