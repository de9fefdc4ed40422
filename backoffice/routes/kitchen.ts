import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';
import { salepointOf } from '../cashpoints';

/** A ticket that waits at the back office until the cashpoint that has the printer prints it. */
export interface WaitingReceipt {
  id: number;
  destinationPos: number;
  added: string;
  printer: number;
  [field: string]: unknown;
}

export interface KitchenOrder {
  orderId: number;
  invoice: number;
  addedTime: string;
  kitchenPrinterId: number;
  salepointId: number;
  [field: string]: unknown;
}

export interface KitchenOrderRow {
  orderId: number;
  rowId: number;
  statusId: number;
  viewStatus: number;
  addedTime: string;
  [field: string]: unknown;
}

declare module '../tables' {
  interface TableRows {
    waitingReceipts: WaitingReceipt;
    kitchenOrders: KitchenOrder;
    kitchenOrderRows: KitchenOrderRow;
    kitchenStatuses: { statusId: number; statusGroup: number; statusName: string };
  }
}

function keepReceipt(call: Call): null {
  const { tables, body } = call;
  const sent = record(body) as unknown as WaitingReceipt;
  const isRepeat = tables
    .all('waitingReceipts')
    .some(
      (each) =>
        each.added === sent.added && each.printer === sent.printer && each.destinationPos === sent.destinationPos,
    );
  if (isRepeat) return null;
  const id = tables.nextKey('waitingReceipts');
  const cashpointId = integer(sent.destinationPos, 'destinationPos');
  tables.put('waitingReceipts', id, { ...sent, id });
  call.tell({ event: 'Receipt', action: 'Insert', content: { toKitchenId: id, cashpointId } }, [cashpointId]);
  return null;
}

function ownReceipt({ tables, params, cashpointId }: Call): WaitingReceipt {
  const receipt = tables.get('waitingReceipts', integer(params.id, 'id'));
  if (receipt?.destinationPos !== cashpointId) throw new Refusal(404, 'Receipt_NotFound', 'There is no such receipt');
  return receipt;
}

function ownOrders({ tables, cashpointId }: Call) {
  const salepointId = salepointOf(tables, cashpointId);
  const kdsOrders = tables.all('kitchenOrders').filter((order) => order.salepointId === salepointId);
  const ids = new Set(kdsOrders.map(({ orderId }) => orderId));
  return { kdsOrders, kdsOrderRows: tables.all('kitchenOrderRows').filter(({ orderId }) => ids.has(orderId)) };
}

/** Shows what was ordered on the kitchen's screens, on that of the sender too. */
function addOrders(call: Call): null {
  const { tables, cashpointId } = call;
  for (const value of list(call.body)) {
    const { kitchenOrderRows, userFirstName, userLastName, ...sent } = record(value, 'order');
    const { addedTime, kitchenPrinterId, invoice } = sent as unknown as KitchenOrder;
    const isRepeat = tables.all('kitchenOrders').some((order) => {
      return order.invoice === invoice && order.addedTime === addedTime && order.kitchenPrinterId === kitchenPrinterId;
    });
    if (isRepeat) continue;
    const orderId = tables.nextKey('kitchenOrders');
    const order = {
      ...sent,
      orderId,
      invoice,
      addedTime,
      kitchenPrinterId,
      vxUserName: `${userFirstName}\t${userLastName}`,
    };
    const rows = list(kitchenOrderRows, 'kitchenOrderRows').map((row, index) => {
      return { ...record(row, 'row'), orderId, rowId: index + 1, statusId: 1, viewStatus: 0, addedTime, invoice };
    });
    tables.put('kitchenOrders', orderId, { ...order, salepointId: salepointOf(tables, cashpointId) });
    for (const row of rows) tables.put('kitchenOrderRows', `${orderId}-${row.rowId}`, row);
    const message = { event: 'KDS' as const, action: 'Insert', content: { kdsOrders: [order], kdsOrderRows: rows } };
    call.tell(message);
    call.tell(message, [cashpointId]);
  }
  return null;
}

/** Changes rows of the kitchen's screens, and tells the others. */
function changeRows(call: Call, rows: readonly unknown[], fields: Partial<KitchenOrderRow>): KitchenOrderRow[] {
  const changed = rows.flatMap((value) => {
    const { orderId, rowId } = record(value, 'row');
    const row = call.tables.edit('kitchenOrderRows', `${orderId}-${rowId}`, fields);
    return row ? [row] : [];
  });
  if (changed.length > 0) call.tell({ event: 'KDS', action: 'Update', content: changed });
  return changed;
}

function changeStatus(call: Call): KitchenOrderRow[] {
  const { status, rows } = record(call.body);
  const statusId = integer(status, 'status');
  return changeRows(call, list(rows, 'rows'), { statusId, statusChanged: new Date().toISOString() });
}

function markSeen(call: Call): null {
  const { viewStatus, rows, ...row } = record(call.body);
  changeRows(call, rows ? list(rows, 'rows') : [row], { viewStatus: integer(viewStatus, 'viewStatus') });
  return null;
}

export const kitchenRoutes: Routes = {
  'POST Receipts/PrinterReceipt': keepReceipt,
  'GET Receipts': ({ tables, cashpointId }) =>
    tables.all('waitingReceipts').filter(({ destinationPos }) => destinationPos === cashpointId),
  'GET Receipts/:id': ownReceipt,
  'DELETE Receipts/:id': (call) => call.tables.remove('waitingReceipts', ownReceipt(call).id),
  'GET KDS': ownOrders,
  'POST KDS': addOrders,
  'PUT KDS/ViewStatus': markSeen,
  'PUT KDS/ViewStatusList': markSeen,
  'PUT KDS/StatusList': changeStatus,
  'GET KDS/Status': ({ tables }) => tables.all('kitchenStatuses'),
};
