import { groupBy } from '@/core/utils/lists';
import type { InvoiceRowChange } from '../stateTypes';
import type { InvoiceRow } from '../types';
import { withNewIds } from './families';
import { isDeletedForFiscal, setDeletedForFiscal } from './rowStatus';
import { mayBeStored } from './stored';

/** What two rows need to come to nothing together. */
const opposite = ({ quantity, plannedPrice, discountPrice, discounts }: InvoiceRow) => ({
  quantity: 0 - quantity,
  plannedPrice,
  discountPrice,
  discounts: discounts?.map((discount) => ({ ...discount, discountWin: 0 - discount.discountWin })),
});

/** Rows that take back others where the law lets none disappear; each follows the counter row of its own main row. */
export const counterRows = (rows: readonly InvoiceRow[], firstRowId: number): InvoiceRow[] =>
  withNewIds(rows, firstRowId).map((row, at) => ({
    ...row,
    ...opposite(row),
    rowStatus: setDeletedForFiscal(row.rowStatus),
    discountEnabled: false,
    toLogicPrinter: 0,
    oldRowId: rows[at]?.rowId,
  }));

const countersIn = (rows: readonly InvoiceRow[]): InvoiceRow[] =>
  rows.filter(({ rowStatus, oldRowId }) => oldRowId && isDeletedForFiscal(rowStatus));

const withoutEffect = (counters: readonly InvoiceRow[]): InvoiceRowChange[] =>
  counters.flatMap(({ invoiceNo, rowId, quantity }) => (quantity === 0 ? [] : { invoiceNo, rowId, quantity: 0 }));

/**
 * Of two tills that took the same row back, or charged the same guest for the service, the one gives way that hadn't sent
 * its row yet; else the one with the higher id.
 */
export const byPrecedence = (a: InvoiceRow, b: InvoiceRow): number =>
  Number(a.quantity === 0) - Number(b.quantity === 0) ||
  Number(mayBeStored(b)) - Number(mayBeStored(a)) ||
  a.rowId - b.rowId;

const differs = (row: InvoiceRow, due: InvoiceRowChange): boolean =>
  !isDeletedForFiscal(row.rowStatus) ||
  row.quantity !== due.quantity ||
  (row.quantity !== 0 && (row.plannedPrice !== due.plannedPrice || row.discountPrice !== due.discountPrice));

/**
 * Tills that don't hear each other may both take a row back, or one while the other changes its quantity or its price. What
 * this till has to change so that it counts once: the row stays as it was when it was taken back. Otherwise news of it may
 * only be on their way, or another till sees to it.
 */
export function unevenRows(rows: readonly InvoiceRow[], isFromHere: (row: InvoiceRow) => boolean): InvoiceRowChange[] {
  const counters = groupBy(countersIn(rows).toSorted(byPrecedence), ({ oldRowId }) => oldRowId);
  if (counters.size === 0) return [];
  const changes = rows.flatMap((row) => {
    const [first, ...others] = counters.get(row.rowId) ?? [];
    if (!first) return [];
    const { invoiceNo, rowId, rowStatus, own } = row;
    const marked = { rowStatus: setDeletedForFiscal(rowStatus), discountEnabled: false, toLogicPrinter: 0 };
    const due = { ...opposite(first), ...marked, invoiceNo, rowId };
    const isOurs = own.isEdited || isFromHere(first);
    return [...(isOurs && differs(row, due) ? [due] : []), ...withoutEffect(others.filter(isFromHere))];
  });
  // What has gone to another bill meanwhile is paid for there. A dish that came from another bill names one, too, and was
  // taken off here itself: only the row that does it has a minus, and may be heard of later.
  const ids = new Set(rows.map(({ rowId }) => rowId));
  const idle = [...counters.values()]
    .flat()
    .filter(({ rowId, oldRowId = 0, quantity }) => quantity < 0 && !ids.has(oldRowId) && !counters.has(rowId));
  return [...changes, ...withoutEffect(idle.filter(isFromHere))];
}
