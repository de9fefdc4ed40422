import { listOf } from '@/core/data/records';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import { isSound } from '../rules/mergeRows';
import { selectInvoice, selectInvoiceRows } from '../selectors';
import type { RowContent, ServerInvoice } from '../types';

const readRows = listOf<RowContent>({ rowId: 'number', invoiceNo: 'number' });
const readBills = listOf<ServerInvoice>({ invoiceNo: 'number' });

/** Those that say which row they are. Amounts that are no numbers change nothing here, and the log tells of them. */
export function soundRows(answer: unknown): RowContent[] {
  const rows = readRows(answer, 'Invoice rows');
  for (const row of rows) {
    if (!isSound(row)) void addPosErrorLog(`Row ${row.rowId} of invoice ${row.invoiceNo} came without its amounts`);
  }
  return rows;
}

export const soundCopy = <C extends ServerInvoice | null>(copy: C): C =>
  copy?.invoiceRows ? { ...copy, invoiceRows: soundRows(copy.invoiceRows) } : copy;

/**
 * Rows of a bill that ended here stay at the prices which the guest has paid: a till that hasn't heard of it yet may price
 * them anew.
 */
export function atPaidPrices<R extends RowContent>(state: RootState, invoiceNo: number, copies: readonly R[]): R[] {
  if (!selectInvoice(state, invoiceNo)?.closed) return [...copies];
  const paid = new Map(selectInvoiceRows(state, invoiceNo).map((row) => [row.rowId, row]));
  return copies.map((copy) => {
    const row = paid.get(copy.rowId);
    if (!row) return copy;
    const { plannedPrice, discountPrice, discounts } = row;
    return { ...copy, plannedPrice, discountPrice, discounts };
  });
}

export interface OpenInvoices {
  invoices: ServerInvoice[];
  invoiceRows: RowContent[];
}

/** What isn't on the list leaves the till, so an answer without lists must not pass for empty ones. */
export function soundList({ invoices, invoiceRows }: Partial<OpenInvoices>): OpenInvoices {
  if (!Array.isArray(invoices) || !Array.isArray(invoiceRows)) throw new Error('The answer brought no open invoices');
  return { invoices: readBills(invoices, 'Invoices'), invoiceRows: soundRows(invoiceRows) };
}
