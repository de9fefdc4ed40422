import type { Call, Routes } from '../call';
import { integer, Refusal, record } from '../call';

export interface SaleOrder {
  orderId: number;
  salepointId: number;
  /** When a till made a bill of it, and which one. */
  acceptanceDate: string | null;
  relatedInvoice: number | null;
  [field: string]: unknown;
}

declare module '../tables' {
  interface TableRows {
    saleOrders: SaleOrder;
  }
}

/** One order, one bill: a repeat names the same bill. */
function accept({ tables, body, now }: Call): null {
  const { orderId, createdInvoice } = record(body);
  const order = tables.get('saleOrders', integer(orderId, 'orderId'));
  const relatedInvoice = integer(createdInvoice, 'createdInvoice');
  if (!order) throw new Refusal(404, 'InvOrder_NotFound', `There is no sale order ${orderId}`);
  if (order.relatedInvoice === relatedInvoice) return null;
  if (order.acceptanceDate) {
    throw new Refusal(409, 'InvOrder_AlreadyAccepted', `Sale order ${orderId} is invoice ${order.relatedInvoice}`);
  }
  tables.put('saleOrders', order.orderId, { ...order, relatedInvoice, acceptanceDate: new Date(now()).toISOString() });
  return null;
}

export const saleOrderRoutes: Routes = { 'POST InvOrders/Accept': accept };
