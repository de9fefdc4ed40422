import { showToaster } from '@/core/toaster/toaster';
import type { InvoiceRow } from '@/features/invoice/types';
import type { ListEntry, RowEntry } from '../rows/rules/rowEntries';
import { guestOf, isGuestHeader, rowsOf } from '../rows/rules/rowEntries';

/** The rows of each new bill, by their ids. All others stay. */
export type Parts = readonly (readonly number[])[];

export const without = (parts: Parts, rowIds: readonly number[]): Parts =>
  parts.map((part) => part.filter((rowId) => !rowIds.includes(rowId)));

/** To the part at that place, or behind the last one to a part of their own. */
export function withMoved(parts: Parts, rowIds: readonly number[], at: number): Parts {
  const others = without(parts, rowIds);
  return at < others.length
    ? others.map((part, index) => (index === at ? [...part, ...rowIds] : part))
    : [...others, rowIds];
}

export const rowsIn = (rows: readonly InvoiceRow[], part: readonly number[]): InvoiceRow[] =>
  rows.filter(({ rowId }) => part.includes(rowId));

export const rowsLeft = (rows: readonly InvoiceRow[], parts: Parts): InvoiceRow[] => {
  const moved = new Set(parts.flat());
  return rows.filter(({ rowId }) => !moved.has(rowId));
};

export const idsOf = (entries: readonly RowEntry[]): number[] => entries.flatMap(rowsOf).map(({ rowId }) => rowId);

/** A side dish goes with its dish, whoever it was noted for. */
export const entriesOfGuest = (entries: readonly ListEntry[], guest: number): RowEntry[] =>
  entries.filter((entry): entry is RowEntry => !isGuestHeader(entry)).filter(({ row }) => guestOf(row) === guest);

/** Somebody has to keep the bill. */
export function mayLeave(entries: readonly ListEntry[], byGuest: boolean): boolean {
  const families = entries.filter((entry): entry is RowEntry => !isGuestHeader(entry));
  const count = byGuest ? new Set(families.map(({ row }) => guestOf(row))).size : families.length;
  if (count < 2) showToaster('labels.splitInvoice.currentInvoiceNotEmpty', { type: 'error' });
  return count >= 2;
}
