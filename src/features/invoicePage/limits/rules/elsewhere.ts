import type { RemovedRow } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';

export interface CountedRow {
  productId: number;
  rowId: number;
  /** Nothing for a row that is gone. */
  quantity?: number;
}

/** What other cashpoints changed on a bill that is open here too: they have told the back office themselves. */
export function getRowsChangedElsewhere(
  before: readonly InvoiceRow[],
  after: readonly InvoiceRow[],
  removed: Readonly<Record<number, RemovedRow>> | undefined,
): CountedRow[] {
  const earlier = new Map(before.map((row) => [row.rowId, row]));
  const arrived = after.filter((row) => {
    const isOurs = row.own.isEdited || row.own.errors || row.quantity === earlier.get(row.rowId)?.quantity;
    earlier.delete(row.rowId);
    return !isOurs;
  });
  const gone = [...earlier.values()].filter(({ rowId, own }) => {
    const mark = removed?.[rowId];
    return own.synced && (!mark || mark.elsewhere);
  });
  return [...arrived, ...gone.map(({ productId, rowId }) => ({ productId, rowId }))];
}
