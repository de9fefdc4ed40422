import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import type { BackOffice } from './backOffice';
import { createBackOffice } from './backOffice';
import type { BoundTill } from './boundTill';
import { bindTill } from './boundTill';
import { letCooksWork } from './demo/cooks';
import { fillDemo } from './demo/demo';
import type { HubDelivery } from './hub';
import { Tables } from './tables';

const NO = 1_000_001;
let office: BackOffice;
let bar: BoundTill;
let terrace: BoundTill;
let heard: HubDelivery[];

const at = (second: number) => new Date(Date.UTC(2026, 5, 1, 18, 0, second)).toISOString();
const row = (rowId: number, fields: Partial<InvoiceRow> = {}) => {
  return { invoiceNo: NO, rowId, productId: 1001, quantity: 1, addedTime: at(rowId), lastUpdateTime: at(1), ...fields };
};
const header = (fields: Partial<Invoice> = {}) => {
  return { invoiceNo: NO, invoiceSum: 10, payments: [], closed: null, tableId: '4', lastUpdateTime: at(1), ...fields };
};
const payment = (rowId: number, paymentSum: number): Partial<InvoicePayment> => {
  return { rowId, invoiceNo: NO, paymentSum, paymentType: 1, paymentTime: at(rowId) };
};
const held = () => office.tables.get('bills', NO);
const heldRows = () => held()?.rows.map(({ rowId, quantity }) => [rowId, quantity]);
const heldPayments = () => held()?.header.payments.map(({ rowId }) => rowId);
const sendHeader = (till: BoundTill, fields: Partial<Invoice>) =>
  till.ask('PUT', 'v2/Invoices/UpdateInvoiceHeader', header(fields)).status;
const sendRows = (till: BoundTill, ...invoiceRows: unknown[]) =>
  till.ask('POST', 'Invoices/AddInvoiceRows', { invoiceNo: NO, invoiceRows }).status;

beforeEach(() => {
  const tables = new Tables();
  fillDemo(tables);
  heard = [];
  office = createBackOffice({ tables, onMessage: (message) => heard.push(message) });
  bar = bindTill(office, 1);
  terrace = bindTill(office, 2);
  const status = bar.ask('POST', 'Invoices/AddInvoice', { ...header(), invoiceRows: [row(1), row(2)] }).status;
  expect(status).toBe(200);
  heard = [];
});

describe('what two tills do to one bill', () => {
  it('refuses what it has already, so that the till looks before it goes on', () => {
    expect(bar.ask('POST', 'Invoices/AddInvoice', { ...header(), invoiceRows: [] }).status).toBe(409);
    expect(sendRows(bar, row(2), row(3))).toBe(409);
    expect(heldRows()).toEqual([
      [1, 1],
      [2, 1],
    ]);
  });

  it('keeps every payment, on a closed bill too, and never opens it again', () => {
    expect(sendHeader(bar, { payments: [payment(1, 10)] as InvoicePayment[], closed: at(9) })).toBe(200);
    expect(sendHeader(terrace, { payments: [payment(2, 4)] as InvoicePayment[], lastUpdateTime: at(20) })).toBe(409);
    expect(held()?.header).toMatchObject({ closed: at(9), paid: 14 });
    expect(sendRows(terrace, row(3))).toBe(200);
    expect(heldRows()).toHaveLength(3);
  });

  it('removes a payment only when it is cancelled, and for good', () => {
    const payments = [payment(1, 4), payment(2, 6)] as InvoicePayment[];
    sendHeader(bar, { payments });
    sendHeader(terrace, { payments: [] });
    expect(heldPayments()).toEqual([1, 2]);
    expect(terrace.ask('DELETE', 'Invoices/CancelPayments', [payment(1, 4)]).status).toBe(200);
    sendHeader(bar, { payments });
    expect(heldPayments()).toEqual([2]);
  });

  it('lets a row that was taken off stay away, whoever still sends it', () => {
    expect(terrace.ask('PUT', 'Invoices/DeleteInvoiceRow', [row(2)]).status).toBe(200);
    expect(terrace.ask('PUT', 'Invoices/DeleteInvoiceRow', [row(2)]).status).toBe(200);
    expect(bar.ask('PUT', 'Invoices/UpdateInvoiceRow', [row(2, { quantity: 5 })]).status).toBe(200);
    expect(sendRows(bar, row(2))).toBe(200);
    expect(heldRows()).toEqual([[1, 1]]);
    // A till that was bound anew gives the number to another row.
    expect(sendRows(bar, row(2, { addedTime: at(40), quantity: 3 }))).toBe(200);
    expect(heldRows()).toEqual([
      [1, 1],
      [2, 3],
    ]);
  });

  it('never lets time run backwards, and tells a till whose write it changed', () => {
    sendHeader(terrace, { tableId: '7', lastUpdateTime: at(30) });
    heard = [];
    sendHeader(bar, { tableId: '9', lastUpdateTime: at(20) });
    expect(held()?.header.tableId).toBe('9');
    expect(Date.parse(held()?.header.lastUpdateTime ?? '')).toBeGreaterThan(Date.parse(at(30)));
    expect(heard.flatMap(({ cashpointIds }) => cashpointIds)).toEqual([2, 1]);
  });

  it('takes no bill with a number of another cashpoint', () => {
    const stolen = { ...header({ invoiceNo: 1_000_002 }), invoiceRows: [] };
    expect(terrace.ask('POST', 'Invoices/AddInvoice', stolen).errorCode).toBe('Invoice_NumberOutOfRange');
  });
});

it('tells the other cashpoints of the sale point of each change, and not the one that made it', () => {
  office.invoke(1, 'OpenInvoice', NO);
  sendRows(bar, row(3));
  bar.ask('PUT', 'Invoices/UpdateInvoiceRow', [row(1, { quantity: 2 })]);
  bar.ask('PUT', 'Invoices/DeleteInvoiceRow', [row(2)]);
  office.disconnected(1);
  sendHeader(bar, { closed: at(50) });
  expect(heard.every(({ cashpointIds }) => cashpointIds.join() === '2')).toBe(true);
  expect(heard.map(({ event, action, content }) => [event, action, content])).toEqual([
    ['invoice', 'Open', expect.objectContaining({ invoiceNo: NO, currentlyOpenedInPos: '1,' })],
    ['InvoiceRow', 'Insert', { invoiceRows: [expect.objectContaining({ rowId: 3 })] }],
    ['InvoiceRow', 'Update', [expect.objectContaining({ rowId: 1, quantity: 2 })]],
    ['InvoiceRow', 'Delete', [{ invoiceNo: NO, rowId: 2 }]],
    ['invoice', 'Close', { invoiceNo: NO, currentlyOpenedInPos: '' }],
    ['invoice', 'Delete', { invoiceNo: NO }],
  ]);
});

it('adds each change to a shift once, also when its answer was lost', () => {
  const shift = { shiftNo: 1, isPosShift: true, opened: at(0), closed: null, shiftPayments: [] };
  const opening = { ...shift, inputCash: 100, actionTime: at(0) };
  const sale = { ...shift, sale: 12.5, invoices: 1, actionTime: at(5) };
  const paid = { ...sale, shiftPayments: [{ shiftNo: 1, paymentTypeId: 1, saleAmount: 12.5 }] };
  bar.ask('POST', 'Shift', [opening, paid]);
  const { data } = bar.ask('POST', 'Shift', [opening, paid, { ...shift, sale: -2.5, actionTime: at(6) }]);
  expect(data).toEqual([expect.objectContaining({ inputCash: 100, sale: 10, invoices: 1 })]);
  bar.ask('POST', 'Shift', [{ ...shift, closed: at(9), userCash: 112.5, actionTime: at(9) }]);
  expect(bar.ask('GET', 'Shift').data).toEqual([]);
  expect(bar.ask('GET', 'Shift/CashBalance').data).toBe(112.5);
  expect(bar.ask('GET', 'Cashpoint/Counters').data).toEqual({ invoiceNo: NO, shiftNo: 1 });
});

it('lets nobody but the tills of the kitchen hear how far its cooks are', () => {
  vi.useFakeTimers();
  const order = { invoice: NO, addedTime: new Date().toISOString(), kitchenPrinterId: 1 };
  bar.ask('POST', 'KDS', [{ ...order, kitchenOrderRows: [{ invRowId: 1, quantity: 1 }] }]);
  heard = [];
  letCooksWork(office);
  vi.advanceTimersByTime(90_000);
  vi.useRealTimers();
  expect(heard).toMatchObject([{ event: 'KDS', action: 'Update', cashpointIds: [1, 2] }]);
});
