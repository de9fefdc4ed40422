import { WebOrderDeliveryStatus, WebOrderSortingBasis } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';

const { new: isNew, inProgress, waitingForPickUp, inDelivery, preOrder, ready, declined } = WebOrderDeliveryStatus;
const OPEN = [isNew, inProgress, waitingForPickUp, inDelivery, preOrder];
const ALL = [...OPEN, ready, declined];

export type OrderStatus = (typeof ALL)[number];

export interface OrderGroup {
  status: OrderStatus;
  orders: WebOrder[];
}

/** An order without a time comes before all others. */
const timeOf = (text: string | null | undefined): number => Date.parse(text ?? '') || 0;

const sortings: Readonly<Record<number, (a: WebOrder, b: WebOrder) => number>> = {
  [WebOrderSortingBasis.byReadyAsc]: (a, b) => timeOf(a.deliveryTime) - timeOf(b.deliveryTime),
  [WebOrderSortingBasis.byReadyDesc]: (a, b) => timeOf(b.deliveryTime) - timeOf(a.deliveryTime),
  [WebOrderSortingBasis.byArrivalAsc]: (a, b) => timeOf(a.added) - timeOf(b.added),
};

const latestFirst = (a: WebOrder, b: WebOrder): number => timeOf(b.added) - timeOf(a.added);

/** The orders by how far they are. Few shops have couriers of their own: their group shows only when there is something in it. */
export function groupOrders(orders: readonly WebOrder[], sortingBasis: number, showsFinished: boolean): OrderGroup[] {
  const sorted = orders.toSorted(sortings[sortingBasis] ?? latestFirst);
  return (showsFinished ? ALL : OPEN)
    .map((status) => ({ status, orders: sorted.filter(({ deliveryStatus }) => deliveryStatus === status) }))
    .filter((group) => group.status !== inDelivery || group.orders.length > 0);
}
