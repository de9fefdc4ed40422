import { PredefinedDineModeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { setting } from '@/features/config/settings';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { printKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { asOrdered, untold } from '@/features/webOrders/rules/orderedRows';
import { WebOrderInvoiceCloseTriggerType } from '@/features/webOrders/rules/orderStates';
import { getPaidInvoiceCloseTrigger, shouldPrintTempReceiptOnConfirm } from '@/features/webOrders/selectors';
import type { OrderAcceptance, WebOrder } from '@/features/webOrders/types';
import { acceptedBy } from './claimOrder';
import { closeIfPaid, printOrderReceipt } from './closeSharedOrderInvoice';

const LONGEST_TABLE_NAME = 19;

/** Who finds the bill among their own. */
function sharedWith(state: RootState, { vxUserId }: Invoice): number | null {
  const standAloneUser = setting(state, 'standAloneUserID');
  const sharesBills = setting(state, 'enableAutoSharedBill');
  return standAloneUser || (selectActiveWaiter(state)?.vxUserId ?? (sharesBills ? vxUserId : null));
}

/** Some platforms put the table where the address belongs. */
const tableOf = ({ deliveryAddress, table }: WebOrder, { tableId }: Invoice): string | null =>
  deliveryAddress?.slice(0, LONGEST_TABLE_NAME) || table || tableId;

/**
 * Takes over the bill that came with a web order, brings it to the kitchen and back to the office. What staff change
 * first goes to both when they leave the bill. Gives its number, or null when the bill isn't here or has ended with that.
 */
export const acceptSharedOrder =
  (order: WebOrder, { printToKitchen, ordered }: OrderAcceptance): ThunkAction<number | null> =>
  (dispatch, getState) => {
    const { invoice: invoiceNo, orderId, deliveryType } = order;
    const state = getState();
    const header = selectInvoice(state, invoiceNo);
    if (!header) return null;
    const rows = selectInvoiceRows(state, invoiceNo);
    // Else whoever puts a client on a bill that was paid on the web could take their discount out of the drawer.
    const paidFor = header.payments.length > 0 ? { discountEnabled: false } : {};
    const changes = asOrdered(untold(rows, ordered), rows, printToKitchen).map((change) => ({ ...change, ...paidFor }));
    // The guest was told the price: what the kitchen has to do doesn't change it.
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
    const isAtTable = header.invoiceDineMode === PredefinedDineModeId.fromTable;
    const place = isAtTable ? { tableId: tableOf(order, header) } : {};
    const taken = {
      isShared: sharedWith(state, header),
      invoiceDineMode: deliveryType,
      extraInfoJson: acceptedBy(state, header),
    };
    dispatch(changeInvoice({ ...taken, ...place }, invoiceNo));
    if (printToKitchen) dispatch(printKitchenReceipt(invoiceNo));
    if (shouldPrintTempReceiptOnConfirm(state)) dispatch(printOrderReceipt(invoiceNo, { isTempBill: true }));
    const log = { invoice: invoiceNo, description: 'Invoice from order', quantity: orderId, actionSum: rows.length };
    dispatch(addLog(composeLog(PosAction.invoiceFromOrder, log)));
    // Sent without its ticket, nothing would bring it to the kitchen any more.
    if (!printToKitchen) return invoiceNo;
    if (getPaidInvoiceCloseTrigger(state) === WebOrderInvoiceCloseTriggerType.onConfirm) {
      dispatch(closeIfPaid(invoiceNo));
    }
    dispatch(submitInvoice(invoiceNo, false, false));
    return selectInvoice(getState(), invoiceNo)?.closed ? null : invoiceNo;
  };
