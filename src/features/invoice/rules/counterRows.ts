import type { InvoiceRow } from '../types';
import { setDeletedForFiscal } from './rowStatus';

/** Rows that take back others where the law lets none disappear; each follows the counter row of its own main row. */
export function counterRows(rows: readonly InvoiceRow[], firstRowId: number): InvoiceRow[] {
  const newIds = new Map(rows.map(({ rowId }, at) => [rowId, firstRowId + at]));
  return rows.map((row) => ({
    ...row,
    rowId: newIds.get(row.rowId) as number,
    masterRowId: newIds.get(row.masterRowId ?? 0),
    rowStatus: setDeletedForFiscal(row.rowStatus),
    discountEnabled: false,
    toLogicPrinter: 0,
    quantity: -row.quantity,
    synced: false,
    isEdited: true,
    fetching: false,
    errors: false,
  }));
}
