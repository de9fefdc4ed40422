import { messageOf } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectWebOrders } from '@/features/webOrders/selectors';

/** Promises the guest another time. Whoever asked tells of a failure. */
export const updateDeliveryTime =
  (orderId: number, deliveryTime: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
        sendWrite('put', 'SharedOrders/DeliveryTime', { orderId, deliveryTime }, { signal }),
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
