import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { isNewOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { acceptOnce } from './acceptOnce';
import { updateDeliveryStatus } from './deliveryStatus';
import { inTurn } from './takeTurn';

const tellFailure = () => showToaster('labels.webOrders.orderStatusUpdateFailed', { type: 'error' });

const declineIfNew =
  ({ orderId }: WebOrder, reason: string): ThunkAction<Promise<true>> =>
  async (dispatch, getState) => {
    const isRead = await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(loadWebOrders())).then(
      () => true,
      () => false,
    );
    const isNew = selectWebOrders(getState()).some((order) => order.orderId === orderId && isNewOrder(order));
    if (!isRead || !isNew) {
      tellFailure();
      throw new Error(isRead ? 'The order has been accepted or declined' : 'Nobody could say how the order stands');
    }
    await dispatch(updateDeliveryStatus(orderId, WebOrderDeliveryStatus.declined, reason));
    return true;
  };

/**
 * Tells the guest that there will be nothing, unless somebody has said yes by then: another till's kitchen may be at work
 * before this till has heard of it. Whoever fails has told the user.
 */
export const declineOrder =
  (order: WebOrder, reason: string): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const decline = () => dispatch(declineIfNew(order, reason));
    const isDeclined = await acceptOnce(order, () => dispatch(inTurn(order.invoice, decline)));
    if (!isDeclined) tellFailure();
  };
