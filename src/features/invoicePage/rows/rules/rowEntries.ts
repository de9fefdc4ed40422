import { increasingSortComparator, numberToFixed } from '@/core/utils/numbers';
import { hasTare } from '@/features/invoice/rules/rowStatus';
import { isMainRow } from '@/features/invoice/rules/rows';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';

/** A row with what hangs on it: its deposit and its side dishes, and theirs. */
export interface RowEntry {
  row: InvoiceRow;
  subRows: RowEntry[];
}

/** Stands over the rows of one guest. */
export interface GuestHeader {
  isHeader: true;
  clientId: number;
  /** What the guest has ordered so far, as a text. */
  sum: string;
  hasRows: boolean;
}

export type ListEntry = RowEntry | GuestHeader;

export const isGuestHeader = (entry: ListEntry): entry is GuestHeader => 'isHeader' in entry;

const asEntry = (row: InvoiceRow): RowEntry => ({ row, subRows: [] });

const opensFamily = (row: InvoiceRow): boolean => hasTare(row.rowStatus) || !!row.hasSides || !isMainRow(row);

/** Takes the rows from `at` on that hang on the opener; gives the place of the first that doesn't. */
function takeFamily(opener: RowEntry, rows: readonly InvoiceRow[], at: number): number {
  let next = at;
  for (; next < rows.length; next += 1) {
    const row = rows[next] as InvoiceRow;
    const last = opener.subRows.at(-1);
    const master = [opener, last].find((candidate) => candidate?.row.rowId === row.masterRowId);
    if (!row.masterRowId || !master) break;
    master.subRows.push(asEntry(row));
  }
  return next;
}

function familiesOf(rows: readonly InvoiceRow[]): RowEntry[] {
  const families: RowEntry[] = [];
  for (let at = 0; at < rows.length; ) {
    const opener = asEntry(rows[at] as InvoiceRow);
    families.push(opener);
    at = opensFamily(opener.row) ? takeFamily(opener, rows, at + 1) : at + 1;
  }
  return families;
}

/** The row and all that hangs on it. */
export const rowsOf = ({ row, subRows }: RowEntry): InvoiceRow[] => [row, ...subRows.flatMap(rowsOf)];

/** The store keeps the record of a row that hasn't changed. */
export const isSameEntry = (a: RowEntry, b: RowEntry): boolean =>
  a.row === b.row &&
  a.subRows.length === b.subRows.length &&
  a.subRows.every((entry, at) => isSameEntry(entry, b.subRows[at] as RowEntry));

function headerOf(clientId: number, entries: readonly RowEntry[], decimals: number): GuestHeader {
  const rows = entries.flatMap(rowsOf);
  const sum = rows.reduce((total, row) => total + getRowSums(row, decimals).finalSum, 0);
  return { isHeader: true, clientId, sum: numberToFixed(sum, decimals), hasRows: rows.length > 0 };
}

/** What was ordered without a guest, such as on the web, stands with the first. */
export const guestOf = ({ clientId }: Pick<InvoiceRow, 'clientId'>): number => clientId || 1;

export interface Grouping {
  /** Each guest's rows stand under a header of their own. */
  byGuest: boolean;
  decimals: number;
  /** Has a header without any rows, too; 0 for none. */
  currentGuest?: number;
}

/** What the list of a bill shows, from rows that are in the bill's order. */
export function getRowsWithHeaders(
  rows: readonly InvoiceRow[],
  { byGuest, decimals, currentGuest = 0 }: Grouping,
): ListEntry[] {
  const families = familiesOf(rows);
  if (!byGuest) return families;
  const guests = new Set([...families.map(({ row }) => guestOf(row)), ...(currentGuest ? [currentGuest] : [])]);
  return [...guests].sort(increasingSortComparator).flatMap((guest) => {
    const entries = families.filter(({ row }) => guestOf(row) === guest);
    return [headerOf(guest, entries, decimals), ...entries];
  });
}
