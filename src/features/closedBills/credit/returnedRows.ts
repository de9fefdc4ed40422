import { precisionRound, roundMoney, roundQuantity } from '@/core/utils/numbers';
import type { ClosedRow, CreditChoice } from '@/features/billing/reversal/rules/creditRows';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import type { SumSettings } from '@/features/invoice/rules/sums';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';

/** A row of a closed bill, as its guests read it. */
export interface SoldRow extends ClosedRow {
  productName: string;
  /** For all of it. */
  finalPrice: number;
  /** How much of it there is to one of its main row. */
  quantityRelationToParent?: number | null;
  /** Says which rows were taken off the bill before it was paid. */
  rowStatus?: number | null;
}

/** One of which something can still be given back. */
export interface ReturnableRow extends SoldRow {
  subRows: readonly ReturnableRow[];
}

/** What was chosen for each row, by its id. Without a quantity all that is left goes back. */
export type Quantities = Readonly<Record<number, number>>;
export type Reasons = Readonly<Record<number, string>>;

export const remaining = ({ quantity, canceledQuantity }: ClosedRow): number =>
  roundQuantity(quantity - (canceledQuantity ?? 0));

export const withSubRows = (row: ReturnableRow): ReturnableRow[] => [row, ...row.subRows.flatMap(withSubRows)];

const DEEPEST = 2;

/** Where the law lets no sold row disappear, the guest has never paid for one that was taken off. */
const isReturnable = (row: SoldRow): boolean => remaining(row) > 0 && !isDeletedForFiscal(row.rowStatus ?? 0);

/** The rows with their side dishes below them. One whose main row has gone back already stands alone. */
export function returnableRows(rows: readonly SoldRow[]): ReturnableRow[] {
  const left = rows.filter(isReturnable);
  const ids = new Set(left.map(({ rowId }) => rowId));
  const isTop = ({ rowId, masterRowId }: SoldRow) => !masterRowId || masterRowId === rowId || !ids.has(masterRowId);
  const grown = (row: SoldRow, depth: number): ReturnableRow => ({
    ...row,
    subRows:
      depth === DEEPEST
        ? []
        : left
            .filter((each) => each.masterRowId === row.rowId && each.rowId !== row.rowId)
            .map((each) => grown(each, depth + 1)),
  });
  return left.filter(isTop).map((row) => grown(row, 0));
}

/** Less may be left by now than when it was typed. */
export const returnedQuantity = (row: ReturnableRow, quantities: Quantities): number =>
  Math.min(quantities[row.rowId] ?? Number.POSITIVE_INFINITY, remaining(row));

export const returnedSum = (row: ReturnableRow, quantities: Quantities): number =>
  precisionRound(row.finalPrice / row.quantity, 3) * returnedQuantity(row, quantities);

/** Its side dishes go back in step. All that is left is no quantity of its own: shares of it could leave a crumb. */
export function withQuantity(quantities: Quantities, row: ReturnableRow, quantity: number): Quantities {
  const changed: Record<number, number> = { ...quantities };
  const isWhole = quantity >= remaining(row);
  const set = (each: ReturnableRow, wanted: number): void => {
    if (isWhole) delete changed[each.rowId];
    else changed[each.rowId] = Math.min(roundQuantity(wanted), remaining(each));
    for (const sub of each.subRows) set(sub, wanted * (sub.quantityRelationToParent ?? 1));
  };
  set(row, quantity);
  return changed;
}

export const withReason = (reasons: Reasons, row: ReturnableRow, reason: string): Reasons => ({
  ...reasons,
  ...Object.fromEntries(withSubRows(row).map(({ rowId }) => [rowId, reason])),
});

export const creditChoices = (
  rows: readonly ReturnableRow[],
  selected: ReadonlySet<number>,
  quantities: Quantities,
  reasons: Reasons,
): CreditChoice[] =>
  rows
    .filter(({ rowId }) => selected.has(rowId))
    .flatMap(withSubRows)
    .map((row) => ({
      rowId: row.rowId,
      quantity: returnedQuantity(row, quantities),
      specialWish: reasons[row.rowId] || null,
    }))
    .filter(({ quantity }) => quantity > 0);

/** Whether all of it can still go back, as the bill stands now. */
export const isStillLeft = (choices: readonly CreditChoice[], rows: readonly ClosedRow[]): boolean =>
  choices.every(({ rowId, quantity }) => rows.some((row) => row.rowId === rowId && remaining(row) >= quantity));

/** What the guest gets for all of it. */
export function worthOf(choices: readonly CreditChoice[], rows: readonly SoldRow[], settings: SumSettings): number {
  const credited = choices.flatMap(({ rowId, quantity }) => {
    const row = rows.find((each) => each.rowId === rowId);
    return row ? [{ ...(row as unknown as InvoiceRow), quantity }] : [];
  });
  return roundMoney(getInvoiceSums(credited, settings).invoiceSum);
}

const MOST_OFFERED = 10;

/** One to ten, and all that is left. */
export function quickQuantities(row: ReturnableRow): number[] {
  const all = remaining(row);
  const whole = Array.from({ length: Math.min(MOST_OFFERED, Math.floor(all)) }, (_, at) => at + 1);
  return whole.includes(all) ? whole : [...whole, all];
}
