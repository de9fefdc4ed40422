import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import type { InvoiceRow } from '@/features/invoice/types';

export const lastGuest = (rows: readonly InvoiceRow[]): number => getInvoiceClientIds(rows).at(-1) ?? 1;

/** New numbers for the guests of some rows, behind those of another bill; rows of nobody belong to one guest more. */
export function withNewGuests(rows: readonly InvoiceRow[], last: number): InvoiceRow[] {
  const guests = getInvoiceClientIds(rows);
  return rows.map((row) => ({
    ...row,
    clientId: last + 1 + (row.clientId ? guests.indexOf(row.clientId) : guests.length),
  }));
}
