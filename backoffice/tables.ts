/**
 * What the back office holds: plain records, by table and key. Each area adds its tables beside its routes:
 *
 *   declare module '../tables' { interface TableRows { hotels: Hotel } }
 */
// biome-ignore lint/suspicious/noEmptyInterface: every table is added by the area that keeps it
export interface TableRows {}
export type TableName = keyof TableRows;
export type Key = string | number;

/** One change, in the form in which it is kept on the disk. Without a row the record is gone. */
export interface Change {
  table: string;
  key: Key;
  version: number;
  row?: unknown;
}

interface Entry {
  row: unknown;
  version: number;
}

export class Tables {
  private readonly tables = new Map<string, Map<Key, Entry>>();
  /** Every record that was taken out, so that tills can be told of those they still hold. */
  private readonly removed = new Map<string, Map<Key, Entry>>();
  private highest = 0;

  constructor(private readonly onChange: (change: Change) => void = () => {}) {}

  /** The version of the newest change. */
  get version(): number {
    return this.highest;
  }

  get<T extends TableName>(table: T, key: Key): TableRows[T] | undefined {
    return this.tables.get(table)?.get(key)?.row as TableRows[T] | undefined;
  }

  all<T extends TableName>(table: T): TableRows[T][] {
    return this.changedSince(table, 0);
  }

  changedSince<T extends TableName>(table: T, version: number): TableRows[T][] {
    const rows: TableRows[T][] = [];
    for (const entry of this.tables.get(table)?.values() ?? []) {
      if (entry.version > version) rows.push(entry.row as TableRows[T]);
    }
    return rows;
  }

  /** The records, as they last were, that have been taken out since and not come back. */
  removedSince<T extends TableName>(table: T, version: number): TableRows[T][] {
    const rows: TableRows[T][] = [];
    for (const entry of this.removed.get(table)?.values() ?? []) {
      if (entry.version > version) rows.push(entry.row as TableRows[T]);
    }
    return rows;
  }

  /** The newest version of some tables, removals included. */
  versionOf(tables: readonly TableName[]): number {
    let newest = 0;
    for (const name of tables) {
      for (const entries of [this.tables.get(name), this.removed.get(name)]) {
        for (const entry of entries?.values() ?? []) newest = Math.max(newest, entry.version);
      }
    }
    return newest;
  }

  put<T extends TableName>(table: T, key: Key, row: TableRows[T]): TableRows[T] {
    this.apply({ table, key, version: this.highest + 1, row });
    return row;
  }

  /** Lays fields over a record; nothing happens when there is none. */
  edit<T extends TableName>(table: T, key: Key, fields: Partial<TableRows[T]>): TableRows[T] | undefined {
    const row = this.get(table, key);
    return row && this.put(table, key, { ...row, ...fields });
  }

  remove(table: TableName, key: Key): void {
    if (this.tables.get(table)?.has(key)) this.apply({ table, key, version: this.highest + 1 });
  }

  has(table: TableName): boolean {
    return this.tables.has(table) || this.removed.has(table);
  }

  /** A number that no record of the table has had. */
  nextKey(table: TableName, first = 1): number {
    let next = first;
    for (const entries of [this.tables.get(table), this.removed.get(table)]) {
      for (const key of entries?.keys() ?? []) if (typeof key === 'number' && key >= next) next = key + 1;
    }
    return next;
  }

  /** Takes in a change as it was once reported, its version included. */
  apply(change: Change, report = true): void {
    const { table, key, version, row } = change;
    const entries = entriesOf(this.tables, table);
    const removed = entriesOf(this.removed, table);
    if (row === undefined) {
      removed.set(key, { row: entries.get(key)?.row, version });
      entries.delete(key);
    } else {
      entries.set(key, { row, version });
      removed.delete(key);
    }
    this.highest = Math.max(this.highest, version);
    if (report) this.onChange(change);
  }

  /** Everything, as changes that make up the same tables again. */
  *changes(): Generator<Change> {
    for (const [table, entries] of this.removed) {
      for (const [key, { row, version }] of entries) {
        yield { table, key, version, row };
        yield { table, key, version };
      }
    }
    for (const [table, entries] of this.tables) {
      for (const [key, { row, version }] of entries) yield { table, key, version, row };
    }
  }
}

function entriesOf(tables: Map<string, Map<Key, Entry>>, name: string): Map<Key, Entry> {
  let entries = tables.get(name);
  if (!entries) {
    entries = new Map();
    tables.set(name, entries);
  }
  return entries;
}
