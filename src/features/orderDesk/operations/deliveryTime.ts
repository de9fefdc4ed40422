import { messageOf } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';

async function hasArrived(orderId: number, deliveryTime: string): Promise<boolean> {
  const orders = await fetchData<WebOrder[] | null>('SharedOrders');
  const stored = orders?.find((order) => order.orderId === orderId)?.deliveryTime;
  return !!stored && Date.parse(stored) === Date.parse(deliveryTime);
}

/** Promises the guest another time. Whoever asked tells of a failure. */
export const updateDeliveryTime =
  (orderId: number, deliveryTime: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      await sendOrLookUp(
        (signal) => sendWrite('put', 'SharedOrders/DeliveryTime', { orderId, deliveryTime }, { signal }),
        () => hasArrived(orderId, deliveryTime),
      );
    } catch (error) {
      void addPosErrorLog(`Order ${orderId} keeps its delivery time: ${messageOf(error)}`);
      throw error;
    }
    const order = selectWebOrders(getState()).find((held) => held.orderId === orderId);
    if (!order) return;
    const log = { invoice: order.invoice, description: deliveryTime, quantity: orderId };
    dispatch(addLog(composeLog(PosAction.changeOrderDeliveryTime, log)));
    dispatch({ type: 'WebOrders/UpdateOrder', orderId, updateObj: { deliveryTime } });
  };
