import type { SaleOrder } from '../types';

/** An order whose acceptance was never answered can still be accepted, whatever has become of it at the back office. */
export function listedOrders(
  orders: readonly SaleOrder[],
  awaited: ReadonlySet<number>,
  showAccepted: boolean,
): readonly SaleOrder[] {
  return orders.flatMap((order) => {
    if (awaited.has(order.orderId)) return { ...order, acceptanceDate: null, relatedInvoice: null };
    return showAccepted || !order.acceptanceDate ? order : [];
  });
}
