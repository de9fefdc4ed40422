import type { Invoice, InvoiceRow, RowContent, ServerInvoice } from '../types';

/** The back office may keep moments less exactly than the till writes them. */
const SLACK = 1000;

export const isSameMoment = (a: string | null | undefined, b: string | null | undefined): boolean =>
  !!a && !!b && Math.abs(Date.parse(a) - Date.parse(b)) < SLACK;

/**
 * Has the back office another sale under the number of a bill that it never got from here? Another device may have worked
 * as this cashpoint, or the disk here had taken nothing for a while. Payments say nothing: their ids may clash as well.
 */
export function isOtherSale(copy: ServerInvoice, { opened, own }: Invoice, rows: readonly InvoiceRow[]): boolean {
  if (own.synced || !copy.opened || isSameMoment(copy.opened, opened)) return false;
  return !copy.invoiceRows?.some((row) => rows.some((ours) => isSameRow(ours, row)));
}

const isSameRow = (a: RowContent, b: RowContent): boolean =>
  a.rowId === b.rowId && isSameMoment(a.addedTime, b.addedTime);

/** Rows that were never sent, under ids that the back office has given to others. */
export const clashingRows = (ours: readonly InvoiceRow[], theirs: ReadonlyMap<number, RowContent>): InvoiceRow[] =>
  ours.filter((row) => {
    const other = row.own.synced ? undefined : theirs.get(row.rowId);
    return !!other?.addedTime && !isSameMoment(other.addedTime, row.addedTime);
  });

export const byRowId = (rows: readonly RowContent[]): ReadonlyMap<number, RowContent> =>
  new Map(rows.map((row) => [row.rowId, row]));
