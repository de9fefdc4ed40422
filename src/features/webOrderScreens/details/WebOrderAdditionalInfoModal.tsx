/*
 * Lists the details of a web order in a dialog, with the sums of its bill at the end. The order
 * supplies the guest, the times and the delivery; the bill adds the table, the comment and the
 * amounts. The bill may be undefined, and the dialog then still shows what the order itself knows.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { InfoRow } from '@/components/rows/InfoRow';
import { getOrderTimestamp } from '@/features/webOrders/rules/orderTexts';
import type { WebOrder } from '@/features/webOrders/types';
import { useOrderBill } from '../useOrderBill';
import { BillSums } from './BillSums';
import { useOrderFacts } from './useOrderFacts';

/**
 * The `deliveryType` for which the table row appears.
 */
const FROM_TABLE = 3;

/** Who the guest is and where the order goes: what staff need now and then. */
export function WebOrderAdditionalInfoModal({ order, onClose }: { order: WebOrder; onClose: () => void }) {
  // Where it is undefined, the comment has no value and the sums are left out. The table number
  // falls back to the one on the order, also when the bill's `tableId` is 0 or empty.
  const bill = useOrderBill(order);
  const { dineMode, salePoint } = useOrderFacts(order);
  // Each of these gets a row only when it is filled, whereas client, phone and email are passed to
  // their rows as they are.
  const { deliveryAddress, deliveryBy, deliveryInfo } = order;
  // Read once per render, so that both timestamps below are worded against the same moment.
  const now = Date.now();
  return (
    <ConfirmModal visible title="labels.webOrders.additionalInfo" onClose={onClose}>
      <InfoRow isStrong label="labels.webOrders.orderInfo.invoice" value={`#${order.invoice}`} />
      <InfoRow isStrong label="labels.webOrders.orderInfo.addedTime" value={getOrderTimestamp(order.added, now)} />
      <InfoRow
        isStrong
        label="labels.webOrders.orderInfo.deliveryTime"
        value={getOrderTimestamp(order.deliveryTime, now)}
      />
      {salePoint && <InfoRow isStrong label="labels.webOrders.orderInfo.salePoint" value={salePoint} />}
      <InfoRow isStrong label="labels.webOrders.orderInfo.client" value={order.clientName} />
      <InfoRow isStrong label="labels.webOrders.orderInfo.phone" value={order.clientPhone} />
      <InfoRow isStrong label="labels.webOrders.orderInfo.email" value={order.clientEmail} />
      {order.deliveryType === FROM_TABLE && (
        <InfoRow isStrong label="labels.table" value={bill?.tableId || order.table} />
      )}
      {dineMode && <InfoRow isStrong label="labels.dineMode" value={dineMode} />}
      <InfoRow isStrong label="labels.shifts.comment" value={bill?.comment} />
      {deliveryAddress && (
        <InfoRow isStrong label="labels.webOrders.orderInfo.deliveryAddress" value={deliveryAddress} />
      )}
      {deliveryBy && <InfoRow isStrong label="labels.webOrders.orderInfo.deliveryBy" value={deliveryBy} />}
      {deliveryInfo && <InfoRow isStrong label="labels.orderInvoice.deliveryInfo" value={deliveryInfo} />}
      <BillSums bill={bill} />
    </ConfirmModal>
  );
}
