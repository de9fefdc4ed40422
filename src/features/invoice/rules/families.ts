import type { InvoiceRowChange } from '../stateTypes';
import type { InvoiceRow, RowModifier } from '../types';

type Member = Pick<InvoiceRow, 'rowId'> & Partial<Pick<InvoiceRow, 'masterRowId' | 'modifiers' | 'oldRowId'>>;

/**
 * Rows under new ids. Side dishes and deposits hang on the same rows as before; one that leaves its main row behind stands
 * by itself, or nobody would see what the guest is charged for.
 */
export function withIds<R extends Member>(rows: readonly R[], newIds: ReadonlyMap<number, number>): R[] {
  const linked = (link: RowModifier): RowModifier | [] => {
    if (!link.invoiceRowId) return link;
    const invoiceRowId = newIds.get(link.invoiceRowId);
    return invoiceRowId === undefined ? [] : { ...link, invoiceRowId };
  };
  return rows.map((row) => ({
    ...row,
    rowId: newIds.get(row.rowId) as number,
    masterRowId: newIds.get(row.masterRowId ?? 0),
    modifiers: row.modifiers?.flatMap(linked) ?? [],
    // A row that takes back another one goes on doing so.
    ...(row.oldRowId && newIds.has(row.oldRowId) && { oldRowId: newIds.get(row.oldRowId) }),
  }));
}

/** The same with ids from `firstRowId` on. */
export const withNewIds = <R extends Member>(rows: readonly R[], firstRowId: number): R[] =>
  withIds(rows, new Map(rows.map(({ rowId }, at) => [rowId, firstRowId + at])));

/** Main rows that forget the side dishes that were taken from them. */
export const withoutSides = (rows: readonly InvoiceRow[], gone: ReadonlySet<number>): InvoiceRowChange[] =>
  rows.flatMap(({ invoiceNo, rowId, modifiers }) => {
    const left = modifiers?.filter(({ invoiceRowId }) => !invoiceRowId || !gone.has(invoiceRowId));
    if (!left || left.length === modifiers.length) return [];
    return { invoiceNo, rowId, modifiers: left, hasSides: left.some(({ productId }) => !!productId) };
  });
