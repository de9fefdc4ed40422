import { roundMoney } from '@/core/utils/numbers';
import { isPaid } from '@/features/invoice/rules/rowStatus';
import { getSideRows, withoutDependents, withoutTakenOff } from '@/features/invoice/rules/rows';
import type { SumSettings } from '@/features/invoice/rules/sums';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';

interface Ended {
  /** All that stands on the closed bill. */
  rows: readonly InvoiceRow[];
  /** What its guest was asked for. */
  asked: number;
}

interface Known {
  isOurs(row: InvoiceRow): boolean;
  /** The row was changed from here after its guest had paid, maybe, and then it has lost the mark of that. */
  isUnclear(row: InvoiceRow): boolean;
}

/**
 * What this till had put on a bill when another one was paid for it without knowing. Where marks don't tell, the newest
 * rows are late as long as the others come to what the guest was asked for.
 */
export function lateOrders({ rows, asked }: Ended, { isOurs, isUnclear }: Known, settings: SumSettings): Set<number> {
  const late = new Set<number>();
  const due = roundMoney(asked);
  const costWithout = (gone: readonly InvoiceRow[]) => {
    const left = rows.filter((row) => !late.has(row.rowId) && !gone.includes(row));
    return roundMoney(getInvoiceSums(left, settings).invoiceSum);
  };
  // What was taken back stays with the row that does it: both come to nothing.
  const sold = withoutTakenOff(rows);
  const unpaid = withoutDependents(sold).filter((row) => isOurs(row) && !isPaid(row.rowStatus));
  for (const row of unpaid.toSorted((a, b) => b.rowId - a.rowId)) {
    const family = [row, ...getSideRows(row.rowId, sold)];
    const isLate = isUnclear(row) ? costWithout(family) >= due : costWithout([]) > due;
    if (isLate) for (const { rowId } of family) late.add(rowId);
  }
  return late;
}
