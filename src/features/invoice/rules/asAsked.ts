import type { InvoiceRow } from '../types';

/** Only something else has changed, such as its guest: a side dish that waited would stay behind when its dish moves. */
const isOrderedAsBefore = ({ quantity, toLogicPrinter, own: { before } }: InvoiceRow): boolean =>
  quantity === before?.quantity && toLogicPrinter === before.toLogicPrinter;

/** Ordered here since the sending of the bill was asked for: the kitchen hears of it when the waiter is done. */
const isBeingOrdered = (row: InvoiceRow, asked: InvoiceRow | undefined): boolean =>
  row.own.isEdited && !!row.toLogicPrinter && row.toLogicPrinter !== asked?.toLogicPrinter && !isOrderedAsBefore(row);

/** As it was then, unless others have changed it by now. */
const isStillSo = (asked: InvoiceRow, { own }: InvoiceRow): boolean =>
  asked.own.isEdited && asked.own.synced === own.synced && asked.own.before === own.before;

/**
 * The rows of a bill that somebody is still working at, without what was ordered since its sending was asked for. Another
 * till would take that for an order of which no kitchen has heard, and print it too.
 */
export function asAsked(rows: readonly InvoiceRow[], askedRows: readonly InvoiceRow[]): readonly InvoiceRow[] {
  const earlier = new Map(askedRows.map((row) => [row.rowId, row]));
  const sent = rows.flatMap((row) => {
    const asked = earlier.get(row.rowId);
    if (!isBeingOrdered(row, asked)) return row;
    return asked && isStillSo(asked, row) ? asked : [];
  });
  return sent.length === rows.length && sent.every((row, at) => row === rows[at]) ? rows : sent;
}
