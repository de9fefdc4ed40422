import type { Bill } from '../bills';
import { billHeader, billWithRows, isOpen } from '../bills';
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record, text } from '../call';
import type { Tables } from '../tables';

export interface WebOrder {
  orderId: number;
  invoice: number;
  deliveryStatus: number;
  salepointId: number;
  deliveryPlatform?: number;
  referenceNo?: string | null;
  [field: string]: unknown;
}

declare module '../tables' {
  interface TableRows {
    webOrders: WebOrder;
    /** Whether a delivery platform takes orders for us now, by the integrator's number. */
    integratorStatuses: { integrator: number; active: boolean };
    /** What guests can't order on the web until then. */
    suspensions: { productId: number; suspendedUntil: string };
  }
}

const NEW = 0;
const DECLINED = 3;
/** The one platform whose guests order again onto the same bill. */
const FUDY = 4;

function ownOrders({ tables, cashpointId }: Call) {
  const salepointId = tables.get('cashpoints', cashpointId)?.salepointId;
  return tables.all('webOrders').filter((order) => order.salepointId === salepointId);
}

const textsOf = (wishes: unknown): unknown[] => (Array.isArray(wishes) ? wishes : []);

/** The order as tills read it, with what is on its bill: they may not hold that one yet. */
export function orderWithSummary(tables: Tables, order: WebOrder): WebOrder {
  const bill = tables.get('bills', order.invoice);
  if (!bill) return order;
  const { invoiceNo, invoiceSum, paid, feature } = bill.header;
  const rows = bill.rows.map((row) => ({
    rowId: row.rowId,
    masterRowId: row.masterRowId ?? 0,
    plannedPrice: row.plannedPrice,
    discountPrice: row.discountPrice,
    productId: row.productId,
    productName: tables.get('products', row.productId)?.productName ?? '',
    quantity: row.quantity,
    specialWishes: textsOf(row.specialWish),
  }));
  return { ...order, invoiceDto: { invoice: invoiceNo, invoiceSum, paid, feature, rows } };
}

function change({ tables, tell }: Call, order: WebOrder): void {
  const content = orderWithSummary(tables, tables.put('webOrders', order.orderId, order));
  tell({ event: 'SharedOrder', action: 'Update', content });
}

function findOrder(call: Call, orderId: unknown): WebOrder {
  const order = ownOrders(call).find((each) => each.orderId === integer(orderId, 'orderId'));
  if (!order) throw new Refusal(404, 'Order_NotFound', `There is no order ${orderId}`);
  return order;
}

/** Telling us twice changes nothing. */
function setStatus(call: Call): null {
  const { orderId, deliveryStatus, rejectionReason } = record(call.body);
  const order = findOrder(call, orderId);
  const status = integer(deliveryStatus, 'deliveryStatus');
  if (order.deliveryStatus === status) return null;
  change(call, { ...order, deliveryStatus: status, ...(rejectionReason ? { rejectionReason } : {}) });
  return null;
}

function setTime(call: Call): null {
  const { orderId, deliveryTime } = record(call.body);
  change(call, { ...findOrder(call, orderId), deliveryTime: text(deliveryTime, 'deliveryTime') });
  return null;
}

function setStatuses(call: Call): null {
  const { orderIds, deliveryStatus } = record(call.body);
  const orders = list(orderIds, 'orderIds').map((orderId) => findOrder(call, orderId));
  for (const { orderId } of orders) setStatus({ ...call, body: { orderId, deliveryStatus } });
  return null;
}

const billOf = ({ tables }: Call, { invoice }: WebOrder): Bill | undefined => tables.get('bills', invoice);

function whyNotMerged(call: Call, source: WebOrder, target: WebOrder): string | undefined {
  const [from, to] = [billOf(call, source), billOf(call, target)];
  if (source.deliveryStatus !== NEW) return 'Order_SourceOrderNotNew';
  if (target.deliveryStatus === DECLINED) return 'Order_DestinationOrderCancelled';
  if (source.deliveryPlatform !== FUDY) return 'Order_SourceDeliveryPlatformNotX';
  if (target.deliveryPlatform !== FUDY) return 'Order_DestinationDeliveryPlatformNotX';
  if (source.referenceNo !== target.referenceNo) return 'Order_InvoicesNotRelated';
  if (!from || !isOpen(from)) return 'Order_SourceInvoiceClosed';
  if (!to || !isOpen(to)) return 'Order_DestinationInvoiceClosed';
  return from.header.payments.length > 0 ? 'Order_SourceOrderHasPayments' : undefined;
}

/** The rows of the later order go onto the bill of the first one, and the later order is no more. */
function mergeOrders(call: Call) {
  const { tables } = call;
  const { sourceOrderId, destinationOrderId } = record(call.body);
  const [source, target] = [findOrder(call, sourceOrderId), findOrder(call, destinationOrderId)];
  const reason = whyNotMerged(call, source, target);
  if (reason) throw new Refusal(400, reason, `Order ${sourceOrderId} can't join order ${destinationOrderId}`);
  const [from, to] = [billOf(call, source), billOf(call, target)] as [Bill, Bill];
  const { invoiceNo } = to.header;
  const added = from.rows.map((row) => ({ ...row, invoiceNo }));
  const invoiceSum = to.header.invoiceSum + from.header.invoiceSum;
  const lastUpdateTime = new Date(Math.max(call.now(), Date.parse(to.header.lastUpdateTime) + 1)).toISOString();
  const merged = { ...to, header: { ...to.header, invoiceSum, lastUpdateTime }, rows: [...to.rows, ...added] };
  const closed = { ...from.header, closed: new Date(call.now()).toISOString() };
  tables.put('bills', invoiceNo, merged);
  tables.put('bills', closed.invoiceNo, { ...from, header: closed, merged: true });
  tables.remove('webOrders', source.orderId);
  call.tell({ event: 'invoice', action: 'Update', content: billHeader(tables, merged) });
  call.tell({ event: 'InvoiceRow', action: 'Insert', content: { invoiceRows: added } });
  call.tell({ event: 'invoice', action: 'Delete', content: { invoiceNo: closed.invoiceNo } });
  call.tell({ event: 'SharedOrder', action: 'Delete', content: source.orderId });
  return { invoice: billWithRows(tables, merged), addedRowIds: added.map(({ rowId }) => rowId) };
}

/** Those that tills can switch, by the integrator's number. */
const PLATFORMS: Readonly<Record<number, number>> = { 1: 3, 2: 5, 3: 7 };

/** A channel takes a moment to open or close; then every till hears of it. */
function setChannels({ tables, body, tell, cashpointId }: Call): null {
  const path = 'UrbanPiper/StoreStatuses';
  const content = list(body);
  tables.put('fixedAnswers', path, { path, data: content });
  const message = { event: 'SharedOrder', action: 'UpdateUrbanPiperStoreStatus', content } as const;
  tell(message);
  tell(message, [cashpointId]);
  return null;
}

/** Stands for all that guests order at their tables; products have their own numbers. */
const QR_ORDERS = 0;

/** Without a time they are sold again. */
function suspend({ tables, body }: Call, ids: readonly number[]): true {
  const { suspendedUntil } = record(body);
  for (const productId of ids) {
    if (suspendedUntil === null) tables.remove('suspensions', productId);
    else {
      const until = text(suspendedUntil, 'suspendedUntil');
      tables.put('suspensions', productId, { productId, suspendedUntil: until });
    }
  }
  return true;
}

function suspendedProducts({ tables, now, query }: Call) {
  const word = (query.get('searchWord') ?? '').toLowerCase();
  const results = tables
    .all('suspensions')
    .filter(({ productId, suspendedUntil }) => productId !== QR_ORDERS && Date.parse(suspendedUntil) > now())
    .map((each) => ({ ...each, productName: tables.get('products', each.productId)?.productName ?? '' }))
    .filter(({ productName }) => productName.toLowerCase().includes(word));
  return { results };
}

export const webOrderRoutes: Routes = {
  'GET SharedOrders': (call) => ownOrders(call).map((order) => orderWithSummary(call.tables, order)),
  'PUT v2/SharedOrders/DeliveryStatus': setStatus,
  'PUT SharedOrders/DeliveryStatus/Bulk': setStatuses,
  'PUT SharedOrders/DeliveryTime': setTime,
  'POST SharedOrders/Merge': mergeOrders,
  'GET SalePoints/IntegratorStatus': ({ tables, query }) => {
    const integrator = integer(query.get('Integrator'), 'Integrator');
    return tables.get('integratorStatuses', integrator) ?? { integrator, active: false };
  },
  'PUT SalePoints/IntegratorStatus': ({ tables, body, tell }) => {
    const { integrator, active } = record(body);
    const number = integer(integrator, 'integrator');
    const online = active === true;
    tables.put('integratorStatuses', number, { integrator: number, active: online });
    const deliveryPlatform = PLATFORMS[number];
    tell({ event: 'SharedOrder', action: 'ChangeInterfaceStatus', content: { deliveryPlatform, online } });
  },
  'PUT UrbanPiper/StoreStatuses': setChannels,
  'GET Attributes/QRTableOrders': ({ tables }) => {
    const suspendedUntil = tables.get('suspensions', QR_ORDERS)?.suspendedUntil ?? null;
    return { active: !suspendedUntil, suspendedUntil };
  },
  'PUT Attributes/QRTableOrders': (call) => suspend(call, [QR_ORDERS]),
  'GET Products/OrdersSuspended': suspendedProducts,
  'PUT Products/Bulk/Suspension': (call) =>
    suspend(
      call,
      list(record(call.body).productIds, 'productIds').map((id) => integer(id, 'productId')),
    ),
  'PUT Products/:productId/Suspension': (call) => suspend(call, [integer(call.params.productId, 'productId')]),
};
