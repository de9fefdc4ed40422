import type { SaleOrder as ListedOrder, SaleOrderRow } from '@/features/saleOrders/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';

export interface SaleOrder extends Partial<ListedOrder> {
  orderId: number;
  salepointId: number;
  /** When a till made a bill of it, and which one. */
  acceptanceDate: string | null;
  relatedInvoice: number | null;
  rows?: SaleOrderRow[];
  hasProhibitedProducts?: boolean;
}

declare module '../tables' {
  interface TableRows {
    saleOrders: SaleOrder;
  }
}

function findOrder({ tables }: Call, orderId: unknown): SaleOrder {
  const order = tables.get('saleOrders', integer(Number(orderId), 'orderId'));
  if (!order) throw new Refusal(404, 'InvOrder_NotFound', `There is no sale order ${orderId}`);
  return order;
}

/** One order, one bill: told twice, even by the same till, it refuses. */
function accept(call: Call): null {
  const { orderId, createdInvoice } = record(call.body);
  const order = findOrder(call, orderId);
  const relatedInvoice = integer(createdInvoice, 'createdInvoice');
  if (order.acceptanceDate) {
    throw new Refusal(409, 'InvOrder_AlreadyAccepted', `Sale order ${orderId} is invoice ${order.relatedInvoice}`);
  }
  const acceptanceDate = new Date(call.now()).toISOString();
  call.tables.put('saleOrders', order.orderId, { ...order, relatedInvoice, acceptanceDate });
  return null;
}

const BY_DELIVERY = 2;

function listed({ tables, body }: Call): ListedOrder[] {
  const { period, salePointId, showAccepted } = record(body);
  const { start, end, type } = record(period);
  const [from, to] = [text(start, 'start'), text(end, 'end')].map((time) => Date.parse(time)) as [number, number];
  const isWanted = ({ orderDate, deliveryDate, acceptanceDate, salepointId }: SaleOrder): boolean => {
    const day = Date.parse((type === BY_DELIVERY ? deliveryDate : orderDate) ?? '');
    return salepointId === salePointId && day >= from && day <= to && (showAccepted === true || !acceptanceDate);
  };
  return tables
    .all('saleOrders')
    .filter(isWanted)
    .map(({ rows, hasProhibitedProducts, ...order }) => ({ clientId: null, ...order }));
}

function rowsOf(call: Call) {
  const { rows = [], hasProhibitedProducts = false } = findOrder(call, call.params.orderId);
  return { rows, hasProhibitedProducts };
}

export const saleOrderRoutes: Routes = {
  'POST InvOrders/Accept': accept,
  'POST v2/InvOrders/SaleOrders': listed,
  'GET InvOrders/SaleOrderRows/:orderId': rowsOf,
};
