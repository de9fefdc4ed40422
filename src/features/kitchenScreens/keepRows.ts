import { dequal } from 'dequal/lite';
import type { KdsOrderRow } from '@/features/kds/types';

/** Grouping makes every row anew. One that says what it said before stays the same record, so that nobody draws it again. */
export function rowKeeper() {
  let held = new Map<string, KdsOrderRow>();
  return <G extends { rows: readonly KdsOrderRow[] }>(groups: readonly G[]): G[] => {
    const present = new Map<string, KdsOrderRow>();
    const keep = (row: KdsOrderRow): KdsOrderRow => {
      const key = `${row.orderId}-${row.rowId}`;
      const before = held.get(key);
      const kept = before && dequal(before, row) ? before : row;
      present.set(key, kept);
      return kept;
    };
    const kept = groups.map((group) => ({ ...group, rows: group.rows.map(keep) }));
    held = present;
    return kept;
  };
}
