import { apiError } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { closeIfPaid, mayEndByItself } from './closeSharedOrderInvoice';

const { inProgress, ready } = WebOrderDeliveryStatus;

export const selectOrdersInProgress = (state: RootState): WebOrder[] =>
  selectWebOrders(state).filter(({ deliveryStatus }) => deliveryStatus === inProgress);

/** How many bills end with these orders. */
export const countEndingBills = (state: RootState, orders: readonly WebOrder[]): number =>
  orders.filter(({ invoice }) => {
    const header = selectInvoice(state, invoice);
    return header && mayEndByItself(state, header);
  }).length;

async function haveArrived(orderIds: readonly number[]): Promise<boolean> {
  const orders = (await fetchData<WebOrder[] | null>('SharedOrders')) ?? [];
  const open = new Set(orders.filter(({ deliveryStatus }) => deliveryStatus !== ready).map(({ orderId }) => orderId));
  return !orderIds.some((orderId) => open.has(orderId));
}

function send(orderIds: readonly number[]): Promise<void> {
  const body = { orderIds, deliveryStatus: ready, notifyDeliveryApi: false };
  return sendOrLookUp(
    (signal) => sendWrite('put', 'SharedOrders/DeliveryStatus/Bulk', body, { signal }),
    () => haveArrived(orderIds),
  );
}

const finish =
  ({ orderId, invoice }: WebOrder): ThunkAction<boolean> =>
  (dispatch) => {
    const log = { invoice, description: 'Order status change', quantity: orderId, actionSum: ready };
    dispatch(addLog(composeLog(PosAction.changeOrderStatus, log)));
    dispatch({ type: 'WebOrders/UpdateOrder', orderId, updateObj: { deliveryStatus: ready } });
    const hasEnded = dispatch(closeIfPaid(invoice, true));
    if (hasEnded) dispatch(submitInvoice(invoice, false, false));
    return hasEnded;
  };

/** All that the kitchen has in hand is handed over, and the paid bills end. The platforms don't hear of it. */
export const markOrdersReady =
  (orders: readonly WebOrder[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const orderIds = orders.map(({ orderId }) => orderId);
    const what = `${orders.length} orders as ${ready} (IDs=[${orderIds}])`;
    try {
      await send(orderIds);
    } catch (error) {
      void addPosErrorLog(
        `Failed to mark ${what}: ${apiError(error)?.response?.data?.error?.messages?.[0]?.text ?? error}`,
      );
      showToaster('labels.webOrders.bulkProcessOrdersFailed', { type: 'error' });
      throw error;
    }
    const ended = orders.filter((order) => dispatch(finish(order)));
    const bills = `${ended.length} invoices (IDs=[${ended.map(({ invoice }) => invoice)}])`;
    void addPosLog(`Marked ${what}, closing ${bills}, notifyDeliveryApi=false`);
    const i18nOptions = { orders: orders.length, invoices: ended.length };
    showToaster('labels.webOrders.bulkProcessOrdersSuccess', { type: 'success', i18nOptions });
  };
