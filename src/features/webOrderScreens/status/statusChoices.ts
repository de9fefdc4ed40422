import { isOrderPreOrder } from '@/features/webOrders/rules/orderKinds';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';

const { new: isNew, preOrder, declined, inProgress, waitingForPickUp, inDelivery, ready } = WebOrderDeliveryStatus;
const SEQUENCE = [isNew, preOrder, declined, inProgress, waitingForPickUp, inDelivery, ready] as const;
const LAST: readonly number[] = [ready, declined];

/** Where an order can still go: never back. */
export function statusChoices(order: WebOrder): (typeof SEQUENCE)[number][] {
  const at = (SEQUENCE as readonly number[]).indexOf(order.deliveryStatus);
  if (LAST.includes(order.deliveryStatus)) return [];
  return SEQUENCE.slice(at + 1).filter((status) => status !== preOrder || isOrderPreOrder(order));
}
