import type { Key, TableName, TableRows, Tables } from '../tables';

/** Records to begin with, by table and key. */
export type Seed = { [T in TableName]?: [Key, TableRows[T]][] };

export const keyed = <R>(rows: readonly R[], keyOf: (row: R) => Key): [Key, R][] =>
  rows.map((row) => [keyOf(row), row]);

/** Fills the tables that the back office doesn't have yet, so that an older folder gains what came with an update. */
export function fill(tables: Tables, seed: Seed): void {
  for (const [name, rows] of Object.entries(seed) as [TableName, [Key, TableRows[TableName]][]][]) {
    if (tables.has(name)) continue;
    for (const [key, row] of rows) tables.put(name, key, row);
  }
}
