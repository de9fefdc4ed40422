import { compare, groupBy } from '@/core/utils/lists';
import type { PosUser } from '../types';

export interface UserSection {
  /** The letter that the first names begin with; empty for those who have none. */
  title: string;
  /** In rows of as many as stand side by side. */
  data: PosUser[][];
}

const letterOf = ({ firstName }: PosUser): string => [...(firstName ?? '')][0]?.toUpperCase() ?? '';
const sortKey = ({ firstName }: PosUser): string => (firstName ?? '').toLowerCase();

function inRows(users: PosUser[], perRow: number): PosUser[][] {
  const rows: PosUser[][] = [];
  for (let from = 0; from < users.length; from += perRow) rows.push(users.slice(from, from + perRow));
  return rows;
}

/** The users as a register of names shows them. */
export function mapUsersToSections(users: readonly PosUser[], perRow = 2): UserSection[] {
  return [...groupBy(users, letterOf)]
    .sort(([a], [b]) => compare(a, b))
    .map(([title, group]) => ({
      title,
      data: inRows(
        group.toSorted((a, b) => compare(sortKey(a), sortKey(b))),
        perRow,
      ),
    }));
}
