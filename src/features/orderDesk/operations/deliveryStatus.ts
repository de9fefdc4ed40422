import { apiError } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { WebOrderDeliveryStatus, WebOrderInvoiceCloseTriggerType } from '@/features/webOrders/rules/orderStates';
import { getPaidInvoiceCloseTrigger, selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { closeIfPaid } from './closeSharedOrderInvoice';

const { inProgress, ready, waitingForPickUp } = WebOrderDeliveryStatus;
const { onPickedUp, onReady } = WebOrderInvoiceCloseTriggerType;

interface StatusChange {
  orderId: number;
  deliveryStatus: number;
  rejectionReason: string | undefined;
  /** Whether the delivery platform hears of it. */
  notifyDeliveryApi: boolean;
}

async function hasArrived({ orderId, deliveryStatus }: StatusChange): Promise<boolean> {
  const orders = await fetchData<WebOrder[] | null>('SharedOrders');
  return !!orders?.some((order) => order.orderId === orderId && order.deliveryStatus === deliveryStatus);
}

const send = (change: StatusChange): Promise<void> =>
  sendOrLookUp(
    (signal) => sendWrite('put', 'v2/SharedOrders/DeliveryStatus', change, { signal }),
    () => hasArrived(change),
  );

const closesBill = (trigger: number, status: number): boolean =>
  (trigger === onPickedUp && status === ready) || (trigger === onReady && status === waitingForPickUp);

/** What the new state means for the order's bill: it ends, or goes to the waiter who has accepted it. */
const updateBill =
  ({ invoice }: WebOrder, deliveryStatus: number, skipFinalReceipt: boolean): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const header = selectInvoice(state, invoice);
    // A sale that has ended stays with whoever made it.
    if (!header || header.closed) return;
    if (closesBill(getPaidInvoiceCloseTrigger(state), deliveryStatus)) {
      if (dispatch(closeIfPaid(invoice, skipFinalReceipt))) dispatch(submitInvoice(invoice, false, false));
    } else if (deliveryStatus === inProgress) {
      const vxUserId = selectActiveWaiter(state)?.vxUserId;
      if (vxUserId && vxUserId !== header.vxUserId) dispatch(changeInvoice({ vxUserId }, invoice));
    }
  };

/** Moves a web order on, at the back office first. */
export const updateDeliveryStatus =
  (
    orderId: number,
    deliveryStatus: number,
    rejectionReason?: string,
    notifyDeliveryApi = true,
    skipFinalReceipt = false,
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      await send({ orderId, deliveryStatus, rejectionReason, notifyDeliveryApi });
    } catch (error) {
      showToaster('labels.webOrders.orderStatusUpdateFailed', { type: 'error' });
      void addPosErrorLog(
        `Order ${orderId} status change failed: ${apiError(error)?.response?.data?.Message ?? error}`,
      );
      throw error;
    }
    const order = selectWebOrders(getState()).find((held) => held.orderId === orderId);
    if (!order) return;
    const log = { description: 'Order status change', quantity: orderId, actionSum: deliveryStatus };
    dispatch(addLog(composeLog(PosAction.changeOrderStatus, { ...log, invoice: order.invoice })));
    dispatch(updateBill(order, deliveryStatus, skipFinalReceipt));
    dispatch({ type: 'WebOrders/UpdateOrder', orderId, updateObj: { deliveryStatus } });
  };
