import { initialInvoice, initialRow } from '../rules/initialRecords';
import { marked } from '../rules/marks';
import { contentOfRow, touchedHead, touchedRow } from '../rules/touched';
import type { Invoice, InvoicePayment, InvoiceRow } from '../types';

/** Minutes after eight. Some tills write another offset than the rest, so that nobody can compare the texts. */
export const minute = (count: number, offset = count % 2 === 0 ? 0 : 3): string => {
  const local = new Date(Date.parse('2026-05-01T20:00:00Z') + count * 60_000 + offset * 3_600_000);
  return local.toISOString().replace('Z', `+0${offset}:00`);
};

const asStored = { synced: true, isEdited: false };

/** Two beers on bill 7, and the bill itself, as the back office has had them since ten past eight. */
export const beer: InvoiceRow = {
  ...marked(initialRow(), asStored),
  lastUpdateTime: minute(10),
  invoiceNo: 7,
  rowId: 1,
  quantity: 2,
  addedTime: minute(1),
};
export const bill: Invoice = {
  ...marked(initialInvoice(), { ...asStored, knownTime: minute(10) }),
  lastUpdateTime: minute(10),
  invoiceNo: 7,
};

export const changedRow = (time: number, fields: Partial<InvoiceRow>, row = beer): InvoiceRow =>
  touchedRow(row, fields, minute(time));

export const changedBill = (time: number, fields: Partial<Invoice>, header = bill): Invoice => ({
  ...touchedHead(header, fields),
  lastUpdateTime: minute(time),
});

/** It left a while ago, and no answer came. */
export const sentRow = (row: InvoiceRow): InvoiceRow =>
  marked(row, { sent: new Date(minute(0)), sentLast: contentOfRow(row) });

export const payment = (rowId: number, paymentSum: number): InvoicePayment =>
  ({ rowId, invoiceNo: 7, paymentType: 1, paymentSum }) as InvoicePayment;
