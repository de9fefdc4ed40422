import type { Call } from './call';
import type { Key, TableName, TableRows } from './tables';

/** The records that changed since the version that the till holds. */
export const changed =
  <T extends TableName>(table: T) =>
  ({ tables, since }: Pick<Call, 'tables' | 'since'>): TableRows[T][] =>
    tables.changedSince(table, since);

/** The same as a map from a key to its record. */
export const changedByKey =
  <T extends TableName>(table: T, keyOf: (row: TableRows[T]) => Key) =>
  (call: Pick<Call, 'tables' | 'since'>): Record<Key, TableRows[T]> =>
    Object.fromEntries(changed(table)(call).map((row) => [keyOf(row), row]));

/** The same as a map from a key to the list of its records. */
export const changedGroups =
  <T extends TableName>(table: T, keyOf: (row: TableRows[T]) => Key) =>
  (call: Pick<Call, 'tables' | 'since'>): Record<Key, TableRows[T][]> => {
    const groups = new Map<Key, TableRows[T][]>();
    for (const row of changed(table)(call)) {
      const key = keyOf(row);
      const group = groups.get(key);
      if (group) group.push(row);
      else groups.set(key, [row]);
    }
    return Object.fromEntries(groups);
  };
