import { messageOf, wasRefused } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { setting } from '@/features/config/settings';
import { getOpenInvoiceByInvoiceNo } from '@/features/invoice/operations/readInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { ServerInvoice } from '@/features/invoice/types';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { isNewOrder, isOrderPreOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { OrderAcceptance, WebOrder } from '@/features/webOrders/types';
import { acceptOnce, isBeingAccepted } from './acceptOnce';
import { acceptSharedOrder } from './acceptSharedOrder';
import { updateDeliveryStatus } from './deliveryStatus';

const { inProgress, preOrder, ready } = WebOrderDeliveryStatus;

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
  (order: WebOrder, { printToKitchen, rowIds }: OrderAcceptance): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId, invoice } = order;
    // Without its bill the order would count as accepted, and the kitchen never hear of it.
    await dispatch(bringBill(order));
    const invoiceNo = dispatch(acceptSharedOrder(order, printToKitchen, rowIds));
    dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
    // What staff change first is still to be cooked.
    if (printToKitchen && setting(getState(), 'autoCloseWebOrders')) {
      void addPosLog(`Auto closing web order ${orderId}, invoice ${invoice}`);
      await dispatch(updateDeliveryStatus(orderId, ready, undefined, false));
    }
    return invoiceNo;
  };

const accept =
  (order: WebOrder, brought: ServerInvoice | undefined, printToKitchen: boolean): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId } = order;
    await dispatch(bringBill(order, brought));
    const tellsPlatform = !setting(getState(), 'autoCloseWebOrders');
    if (isOrderPreOrder(order) && isNewOrder(order)) {
      await dispatch(updateDeliveryStatus(orderId, preOrder, undefined, tellsPlatform));
      return null;
    }
    const rowIds = selectInvoiceRows(getState(), order.invoice).map(({ rowId }) => rowId);
    const acceptance = { printToKitchen, rowIds };
    dispatch({ type: 'WebOrders/ACCEPT_BEGAN', orderId, acceptance });
    await saved().catch(() => {});
    try {
      await dispatch(updateDeliveryStatus(orderId, inProgress, undefined, tellsPlatform));
    } catch (error) {
      if (wasRefused(error)) dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
      throw error;
    }
    return dispatch(takeOver(order, acceptance));
  };

async function logged<R>({ orderId, invoice }: WebOrder, work: Promise<R>): Promise<R> {
  try {
    return await work;
  } catch (error) {
    void addPosErrorLog(`Failed to accept web order ${orderId}(Invoice: ${invoice}): ${messageOf(error)}`);
    throw error;
  }
}

/** For orders that need nobody's word; `brought` is the bill that came along. */
export const acceptWebOrder =
  (order: WebOrder, brought?: ServerInvoice): ThunkAction<Promise<number | null>> =>
  async (dispatch) =>
    (await acceptOnce(order, () => logged(order, dispatch(accept(order, brought, true))))) ?? null;

/** Nobody could say how the order stands, and nothing was changed. */
export class OrdersUnread extends Error {}

const acceptAsItStands =
  (order: WebOrder, printToKitchen: boolean): ThunkAction<Promise<number | null>> =>
  async (dispatch, getState) => {
    const { orderId, deliveryStatus } = order;
    await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(loadWebOrders())).catch((error) => {
      throw new OrdersUnread(messageOf(error));
    });
    const state = getState();
    const held = selectWebOrders(state).find((each) => each.orderId === orderId);
    if (held?.deliveryStatus === deliveryStatus) return dispatch(accept(held, undefined, printToKitchen));
    const begun = state.webOrders.acceptances[orderId];
    if (begun && held?.deliveryStatus === inProgress) return dispatch(takeOver(held, { ...begun, printToKitchen }));
    void addPosLog(`Web order ${orderId} was accepted or declined elsewhere (status ${held?.deliveryStatus})`);
    return null;
  };

/**
 * For whoever presses the button: another cashpoint may have been quicker, and the kitchen would get the order twice.
 * Gives the number of the order's bill; null when there is none to go on with.
 */
export const handleOrderAccept =
  (order: WebOrder, printToKitchen = true): ThunkAction<Promise<number | null>> =>
  async (dispatch) =>
    (await acceptOnce(order, () => logged(order, dispatch(acceptAsItStands(order, printToKitchen))))) ?? null;

/**
 * After a fresh list of orders: those whose acceptance arrived at the back office though its answer never came here
 * still have to reach the kitchen.
 */
export const finishAcceptances = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  for (const [id, acceptance] of Object.entries(state.webOrders.acceptances)) {
    const orderId = Number(id);
    if (isBeingAccepted(orderId)) continue;
    const order = selectWebOrders(state).find((each) => each.orderId === orderId);
    if (order?.deliveryStatus !== inProgress) {
      dispatch({ type: 'WebOrders/ACCEPT_ENDED', orderId });
      continue;
    }
    acceptOnce(order, () => logged(order, dispatch(takeOver(order, acceptance)))).catch(() => {});
  }
};
