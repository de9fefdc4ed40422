import { PosAction } from '@/core/constants/posActions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { markSentToBack, submitInvoice } from '@/features/billing/operations/submitInvoice';
import { setting } from '@/features/config/settings';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { WebOrderDeliveryStatus, WebOrderInvoiceCloseTriggerType } from '@/features/webOrders/rules/orderStates';
import { getPaidInvoiceCloseTrigger } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { closeIfPaid } from './closeSharedOrderInvoice';
import { updateDeliveryStatus } from './deliveryStatus';

const { new: isNew, declined, preOrder } = WebOrderDeliveryStatus;
const WITHOUT_BILL: readonly number[] = [isNew, declined, preOrder];

function sharedWith(state: RootState, { vxUserId }: Invoice): number | null {
  const standAloneUser = setting(state, 'standAloneUserID');
  if (standAloneUser) return standAloneUser;
  return setting(state, 'enableAutoSharedBill') ? (selectActiveWaiter(state)?.vxUserId ?? vxUserId) : null;
}

/** Brings an order that has fallen behind to where it is: the platform isn't told, and nothing prints. */
export const forceUpdateOrderStatus =
  ({ orderId, invoice }: WebOrder, deliveryStatus: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    await dispatch(updateDeliveryStatus(orderId, deliveryStatus, undefined, false, true));
    const state = getState();
    const header = selectInvoice(state, invoice);
    if (WITHOUT_BILL.includes(deliveryStatus) || !header || header.closed) return;
    const vxUserId = selectActiveWaiter(state)?.vxUserId ?? header.vxUserId;
    dispatch(changeInvoice({ isShared: sharedWith(state, header), vxUserId }, invoice));
    dispatch(markSentToBack(invoice));
    const actionSum = selectInvoiceRows(state, invoice).length;
    const log = { invoice, description: 'Invoice from order', quantity: orderId, actionSum };
    dispatch(addLog(composeLog(PosAction.invoiceFromOrder, log)));
    if (getPaidInvoiceCloseTrigger(state) === WebOrderInvoiceCloseTriggerType.onConfirm) {
      dispatch(closeIfPaid(invoice, true));
    }
    dispatch(submitInvoice(invoice, false, false));
  };
