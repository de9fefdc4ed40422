import { useMemo } from 'react';
import { useLastPainted } from '@/components/hooks/useLastPainted';
import { clearLastRow } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import type { ListEntry, RowEntry } from './rules/rowEntries';
import { isGuestHeader } from './rules/rowEntries';

const hasLostLastMark = (before: InvoiceRow, row: InvoiceRow): boolean =>
  before !== row &&
  clearLastRow(before.rowStatus) === row.rowStatus &&
  (Object.keys(row) as (keyof InvoiceRow)[]).every((name) => name === 'rowStatus' || before[name] === row[name]);

const rowsById = (entries: readonly ListEntry[]): ReadonlyMap<number, RowEntry> =>
  new Map(entries.flatMap((entry) => (isGuestHeader(entry) ? [] : [[entry.row.rowId, entry] as const])));

/** A new row takes from the one before it what some may do to the last row alone. That is drawn after the new row. */
export function useEntriesInTurn(entries: readonly ListEntry[]): readonly ListEntry[] {
  const painted = useLastPainted(entries);
  return useMemo(() => {
    if (painted === entries) return entries;
    const before = rowsById(painted);
    return entries.map((entry) => {
      const known = isGuestHeader(entry) ? undefined : before.get(entry.row.rowId);
      return known && !isGuestHeader(entry) && hasLostLastMark(known.row, entry.row) ? known : entry;
    });
  }, [painted, entries]);
}
