import { initialRow } from '@/features/invoice/rules/initialRecords';
import type { InvoiceRow } from '@/features/invoice/types';
import type { InvoiceSummary } from '../types';

/** The rows of an order whose bill the till doesn't hold, as those of a bill. */
export function rowsOfSummary({ invoice: invoiceNo, rows }: InvoiceSummary): InvoiceRow[] {
  if (!rows) return [];
  const masters = new Set(rows.map(({ masterRowId }) => masterRowId));
  return rows.map(({ masterRowId, specialWishes, ...row }) => ({
    ...initialRow(),
    ...row,
    invoiceNo,
    masterRowId: masterRowId || null,
    hasSides: masters.has(row.rowId),
    specialWish: specialWishes ?? null,
  }));
}
