import type { Invoice, InvoiceRow } from '../types';
import { tempBillPrinted } from './rows';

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

export const findLastUpdatedInvoiceForTable = (
  table: NamedTable | null | undefined,
  invoices: readonly Invoice[] | null | undefined,
): Invoice | null =>
  findInvoicesForTable(table, invoices).reduce<Invoice | null>(
    (last, invoice) => (!last || invoice.lastUpdateTime > last.lastUpdateTime ? invoice : last),
    null,
  );

export const isTempBillPrintedOnTable = (
  table: NamedTable,
  invoices: readonly Invoice[],
  rowsByInvoice: Record<number, readonly InvoiceRow[]>,
): boolean =>
  invoices.some((invoice) => invoice.tableId === table.tableName && tempBillPrinted(rowsByInvoice[invoice.invoiceNo]));

export const isInvoiceLockedForEdit = (invoice: Pick<Invoice, 'invoiceLockMode'> | null | undefined): boolean =>
  invoice?.invoiceLockMode === 1;
