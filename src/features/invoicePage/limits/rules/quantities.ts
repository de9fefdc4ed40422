import { roundQuantity } from '@/core/utils/numbers';
import { isDeletedForFiscal, isPaid, isQuantityDecreaseForbidden, isTare } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';

/** The quantities of rows by their ids: how much of each the back office has counted. */
export type CountedQuantities = ReadonlyMap<number, number>;

export const getProductRows = (rows: readonly InvoiceRow[], productId: number): InvoiceRow[] =>
  rows.filter((row) => row.productId === productId);

export const buildSyncMap = (rows: readonly InvoiceRow[]): CountedQuantities =>
  new Map(rows.map(({ rowId, quantity }) => [rowId, quantity]));

export const sumSyncMap = (quantities: CountedQuantities): number =>
  roundQuantity([...quantities.values()].reduce((sum, quantity) => sum + quantity, 0));

const masterQuantity = ({ masterRowId }: InvoiceRow, rows: readonly InvoiceRow[]): number | null =>
  masterRowId ? (rows.find(({ rowId }) => rowId === masterRowId)?.quantity ?? 0) : null;

/** Some of it comes with a dish that was ordered several times: taking single ones back would leave a half side dish. */
export const hasMultipliedModifier = (productRows: readonly InvoiceRow[], rows: readonly InvoiceRow[]): boolean =>
  productRows.some((row) => (masterQuantity(row, rows) ?? 0) > 1);

function mayLose(row: InvoiceRow, rows: readonly InvoiceRow[]): boolean {
  const { rowStatus, originalDocRowId } = row;
  if (isPaid(rowStatus) || isDeletedForFiscal(rowStatus) || isTare(rowStatus)) return false;
  if (isQuantityDecreaseForbidden(rowStatus) || originalDocRowId) return false;
  const ofMaster = masterQuantity(row, rows);
  return ofMaster === null || ofMaster === 1;
}

export interface Reduction {
  row: InvoiceRow;
  /** What remains; at 0 the row goes. */
  quantity: number;
  taken: number;
}

/** Which rows give back what is too much: the newest first, and none more than it gained. */
export function planReductions(
  productRows: readonly InvoiceRow[],
  rows: readonly InvoiceRow[],
  counted: CountedQuantities,
  excess: number,
): Reduction[] {
  let remaining = excess;
  return productRows
    .filter((row) => mayLose(row, rows))
    .sort((a, b) => b.rowId - a.rowId)
    .flatMap((row) => {
      const taken = Math.min(remaining, roundQuantity(row.quantity - (counted.get(row.rowId) ?? 0)));
      if (taken <= 0) return [];
      remaining = roundQuantity(remaining - taken);
      return { row, taken, quantity: roundQuantity(row.quantity - taken) };
    });
}
