import type { InvoiceRow } from '../types';
import { withNewIds } from './families';
import { setDeletedForFiscal } from './rowStatus';

/** Rows that take back others where the law lets none disappear; each follows the counter row of its own main row. */
export const counterRows = (rows: readonly InvoiceRow[], firstRowId: number): InvoiceRow[] =>
  withNewIds(rows, firstRowId).map((row) => ({
    ...row,
    rowStatus: setDeletedForFiscal(row.rowStatus),
    discountEnabled: false,
    toLogicPrinter: 0,
    quantity: 0 - row.quantity,
    discounts: row.discounts?.map((discount) => ({ ...discount, discountWin: 0 - discount.discountWin })),
  }));
