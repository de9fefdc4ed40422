import type { InvoiceRow } from '../types';

type RowsById = ReadonlyMap<number | null | undefined, InvoiceRow>;

const byId = (rows: readonly InvoiceRow[]): RowsById => new Map(rows.map((row) => [row.rowId, row]));

/** Only something else has changed, such as the guest. */
const isOrderedAsBefore = ({ quantity, toLogicPrinter, own: { before } }: InvoiceRow): boolean =>
  quantity === before?.quantity && toLogicPrinter === before.toLogicPrinter;

/** Of what was still to be made, or taken back, a guest's share is no new order. */
const isPartOf = (pending: number, asked: number): boolean =>
  pending * asked > 0 && Math.abs(pending) <= Math.abs(asked);

/** Ordered here since the sending of the bill was asked for: the kitchen hears of it when the waiter is done. */
const isBeingOrdered = (row: InvoiceRow, asked: InvoiceRow | undefined): boolean =>
  row.own.isEdited &&
  !!row.toLogicPrinter &&
  !isPartOf(row.toLogicPrinter, asked?.toLogicPrinter ?? 0) &&
  !isOrderedAsBefore(row);

/**
 * What hangs on a dish waits with it, and what came together with the dish for nothing else: of a deposit, and of some side
 * dishes, no kitchen ever hears.
 */
function isWaiting(row: InvoiceRow, rows: RowsById, earlier: RowsById): boolean {
  const main = row.masterRowId === row.rowId ? undefined : rows.get(row.masterRowId);
  if (main && isWaiting(main, rows, earlier)) return true;
  const cameTogether = main && !earlier.has(row.rowId) && !earlier.has(main.rowId);
  return !cameTogether && isBeingOrdered(row, earlier.get(row.rowId));
}

/** As it was then, unless others have changed it by now. */
const isStillSo = (asked: InvoiceRow, { own }: InvoiceRow): boolean =>
  asked.own.isEdited && asked.own.synced === own.synced && asked.own.before === own.before;

const isSame = (some: readonly InvoiceRow[], rows: readonly InvoiceRow[]): boolean =>
  some.length === rows.length && some.every((row, at) => row === rows[at]);

/**
 * The rows of a bill that somebody is still working at, without what was ordered since its sending was asked for. Another
 * till would take that for an order of which no kitchen has heard, and print it too. The service charge, which counts it
 * already, stays as it was with it: should this till die, the guest would pay for being served what isn't on the bill.
 */
export function asAsked(
  rows: readonly InvoiceRow[],
  askedRows: readonly InvoiceRow[],
  chargeId: number | undefined,
): readonly InvoiceRow[] {
  const [now, earlier] = [byId(rows), byId(askedRows)];
  const before = (row: InvoiceRow): InvoiceRow | [] => {
    const asked = earlier.get(row.rowId);
    return asked && isStillSo(asked, row) ? asked : [];
  };
  const sent = rows.flatMap((row) => (isWaiting(row, now, earlier) ? before(row) : row));
  if (isSame(sent, rows)) return rows;
  return sent.flatMap((row) => (row.productId === chargeId && row.own.isEdited ? before(row) : row));
}
