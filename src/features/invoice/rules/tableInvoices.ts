import type { Invoice } from '../types';

interface NamedTable {
  tableId: number | null;
  tableName?: string | null;
}

/** The bills of a table; those of no table for the entry "without table". */
export function findInvoicesForTable(
  table: NamedTable | null | undefined,
  invoices: readonly Invoice[] | null | undefined,
): Invoice[] {
  if (!table || !invoices) return [];
  // A bill without a table holds an empty text or null.
  const name = table.tableId === null ? '' : table.tableName;
  return invoices.filter((invoice) => (invoice.tableId ?? '') === name);
}

/** Its guest is paying elsewhere, or it may have been signed as it is. */
export const isInvoiceLockedForEdit = (invoice: Pick<Invoice, 'invoiceLockMode' | 'own'> | null | undefined): boolean =>
  invoice?.invoiceLockMode === 1 || !!invoice?.own.signing;
