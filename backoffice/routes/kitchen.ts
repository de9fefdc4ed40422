/*
 * Passes work to the kitchen in two ways: receipts that wait for the cashpoint with the printer,
 * and orders shown on the kitchen's screens. A receipt is stored, announced to its cashpoint,
 * fetched by id and then deleted. An order is split into a head and numbered rows, stored and
 * announced; later status changes, views and cancellations edit those rows through changeRows.
 * Repeats of receipts and orders are recognised by their content, since numbers are given out here
 * and a sender that repeats itself does not know them.
 */
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';
import { salepointOf } from '../cashpoints';

/** A ticket that waits at the back office until the cashpoint that has the printer prints it. */
export interface WaitingReceipt {
  id: number;
  destinationPos: number;
  added: string;
  printer: number;
  /**
   * Whatever else the sender put in is kept and handed on as it came.
   */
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

/** The status of that name among the demo's. */
const CALLED_OFF = 2;

function keepReceipt(call: Call): null {
  const { tables, body } = call;
  const sent = record(body) as unknown as WaitingReceipt;
  // The same time, printer and destination mean the same receipt. The repeat is answered like the
  // first, without a second row that would be printed again.
  const isRepeat = tables
    .all('waitingReceipts')
    .some(
      (each) =>
        each.added === sent.added && each.printer === sent.printer && each.destinationPos === sent.destinationPos,
    );
  if (isRepeat) return null;
  const id = tables.nextKey('waitingReceipts');
  const cashpointId = integer(sent.destinationPos, 'destinationPos');
  // The new id comes after the spread, so it replaces any id that was sent.
  tables.put('waitingReceipts', id, { ...sent, id });
  call.tell({ event: 'Receipt', action: 'Insert', content: { toKitchenId: id, cashpointId } }, [cashpointId]);
  return null;
}

/**
 * A receipt meant for another cashpoint gets the same 404 as a missing one. The DELETE route goes
 * through here too, so a cashpoint can remove only its own.
 */
function ownReceipt({ tables, params, cashpointId }: Call): WaitingReceipt {
  const receipt = tables.get('waitingReceipts', integer(params.id, 'id'));
  if (receipt?.destinationPos !== cashpointId) throw new Refusal(404, 'Receipt_NotFound', 'There is no such receipt');
  return receipt;
}

function ownOrders({ tables, cashpointId }: Call) {
  const salepointId = salepointOf(tables, cashpointId);
  const kdsOrders = tables.all('kitchenOrders').filter((order) => order.salepointId === salepointId);
  // Rows carry no sale point of their own, so they are chosen by the orders they belong to.
  const ids = new Set(kdsOrders.map(({ orderId }) => orderId));
  return { kdsOrders, kdsOrderRows: tables.all('kitchenOrderRows').filter(({ orderId }) => ids.has(orderId)) };
}

/** Changes rows of the kitchen's screens, and tells the others. */
function changeRows(call: Call, rows: readonly unknown[], fields: Partial<KitchenOrderRow>): KitchenOrderRow[] {
  // Rows that the table does not know are dropped, so both the message and the result hold just
  // what was really changed.
  const changed = rows.flatMap((value) => {
    const { orderId, rowId } = record(value, 'row');
    const row = call.tables.edit('kitchenOrderRows', `${orderId}-${rowId}`, fields);
    return row ? [row] : [];
  });
  if (changed.length > 0) call.tell({ event: 'KDS', action: 'Update', content: changed });
  return changed;
}

/** What was taken back stays on the screens, as called off. */
function callOff(call: Call, invoice: number, taken: readonly unknown[]): void {
  // Matches by bill and invRowId, as the taken rows come from the sender and do not carry the
  // order and row numbers given out here. One bill row may thus call off several kitchen rows.
  const ids = new Set(taken.map((row) => record(row, 'row').invRowId));
  const rows = call.tables.all('kitchenOrderRows').filter((row) => row.invoice === invoice && ids.has(row.invRowId));
  const statusChanged = new Date(call.now()).toISOString();
  const content = changeRows(call, rows, { statusId: CALLED_OFF, statusChanged });
  // The message in changeRows goes to the others, so the sender needs one of its own.
  if (content.length > 0) call.tell({ event: 'KDS', action: 'Update', content }, [call.cashpointId]);
}

/** Fewer are wanted: with none left the dish is called off. */
function callOffWhatIsGone(call: Call, invoice: number, rows: readonly unknown[]): void {
  const known = call.tables.all('kitchenOrderRows').filter((row) => row.invoice === invoice);
  // Adds up every kitchen row of one bill row, the negative ones included. An order of 2 followed
  // by -2 gives 0 and is called off; followed by -1 it gives 1 and stays.
  const quantityOf = (id: unknown) =>
    known.reduce((sum, row) => (row.invRowId === id ? sum + Number(row.quantity) : sum), 0);
  const gone = rows.filter((row) => Number(record(row).quantity) < 0 && quantityOf(record(row).invRowId) <= 0);
  if (gone.length > 0) callOff(call, invoice, gone);
}

/** Shows what was ordered on the kitchen's screens, on that of the sender too. */
function addOrders(call: Call): null {
  const { tables, cashpointId } = call;
  for (const value of list(call.body)) {
    const { kitchenOrderRows, userFirstName, userLastName, ...sent } = record(value, 'order');
    const { addedTime, kitchenPrinterId, invoice, deleted } = sent as unknown as KitchenOrder;
    // A deleted order calls off rows that are already on the screens and is not stored as an order
    // itself.
    if (deleted === true) {
      callOff(call, invoice, list(kitchenOrderRows, 'kitchenOrderRows'));
      continue;
    }
    // The printer is part of the test because one bill can send orders to several printers at the
    // same time.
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
      // Rows are numbered from 1 within their order, so the second row of order 7 has the key 7-2.
      // The fields after the spread override those sent.
      return { ...record(row, 'row'), orderId, rowId: index + 1, statusId: 1, viewStatus: 0, addedTime, invoice };
    });
    // The sale point is stored for ownOrders to filter by, but is not part of the message sent
    // below.
    tables.put('kitchenOrders', orderId, { ...order, salepointId: salepointOf(tables, cashpointId) });
    for (const row of rows) tables.put('kitchenOrderRows', `${orderId}-${row.rowId}`, row);
    const message = { event: 'KDS' as const, action: 'Insert', content: { kdsOrders: [order], kdsOrderRows: rows } };
    call.tell(message);
    call.tell(message, [cashpointId]);
    // Must run after the new rows are stored, because the sum in callOffWhatIsGone has to include
    // them.
    callOffWhatIsGone(call, invoice, rows);
  }
  return null;
}

function changeStatus(call: Call): KitchenOrderRow[] {
  const { status, rows } = record(call.body);
  const statusId = integer(status, 'status');
  return changeRows(call, list(rows, 'rows'), { statusId, statusChanged: new Date().toISOString() });
}

function markSeen(call: Call): null {
  // Takes either a list of rows or a single row whose fields stand in the body itself; the rest
  // pattern gathers the latter. Both ViewStatus routes can therefore share this.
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
