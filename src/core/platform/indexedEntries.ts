import type { DBSchema, IDBPDatabase, IDBPObjectStore } from 'idb';
import { openDB } from 'idb';

/** What goes to the disk together: all of it is there after a power cut, or none. */
export interface EntryChanges {
  /** Everything that was there goes first. */
  replaceAll?: boolean;
  put: ReadonlyMap<string, string>;
  remove?: readonly string[];
}

export type StoredEntry = readonly [name: string, text: string];

/** Texts by name that outlive the page. */
export interface Entries {
  get(name: string): Promise<string | undefined>;
  /** Those of these folders, such as "users" for "users/1". */
  readFolders(folders: readonly string[]): Promise<StoredEntry[]>;
  /** All, some hundred at a time: a page that takes in thousands at once stands still meanwhile. */
  readAll(take: (entries: readonly StoredEntry[]) => void): Promise<void>;
  /** Settles when the disk has it. */
  write(changes: EntryChanges): Promise<void>;
}

interface Texts extends DBSchema {
  entries: { key: string; value: string };
}

const AT_A_TIME = 250;

/** The character after the slash ends the folder. */
const within = (folder: string): IDBKeyRange => IDBKeyRange.bound(`${folder}/`, `${folder}0`, false, true);

async function read(
  store: IDBPObjectStore<Texts, ['entries'], 'entries', 'readonly'>,
  range?: IDBKeyRange,
  count?: number,
): Promise<StoredEntry[]> {
  const [names, texts] = await Promise.all([store.getAllKeys(range, count), store.getAll(range, count)]);
  return names.map((name, at) => [name, texts[at] ?? '']);
}

/** Else the browser may throw the till's data away when the disk fills up. */
function askToKeep(): void {
  globalThis.navigator?.storage?.persist?.().catch((error) => console.warn(error));
}

/** The browser's own database, with one table in it. */
export function indexedEntries(databaseName: string): Entries {
  let opened: Promise<IDBPDatabase<Texts>> | null = null;

  const forget = (): void => {
    opened = null;
  };

  const open = (): Promise<IDBPDatabase<Texts>> => {
    if (!opened) askToKeep();
    opened ??= openDB<Texts>(databaseName, 1, {
      upgrade: (database) => void database.createObjectStore('entries'),
      terminated: forget,
    });
    opened.catch(forget);
    return opened;
  };

  /** After a failure the next one opens the database anew: the browser may have closed it under us. */
  const withDatabase = async <R>(work: (database: IDBPDatabase<Texts>) => Promise<R>): Promise<R> => {
    try {
      return await work(await open());
    } catch (error) {
      const broken = opened;
      forget();
      broken?.then((database) => database.close()).catch(() => {});
      throw error;
    }
  };

  return {
    get: (name) => withDatabase((database) => database.get('entries', name)),

    readFolders: (folders) =>
      withDatabase(async (database) => {
        const { store } = database.transaction('entries');
        return (await Promise.all(folders.map((folder) => read(store, within(folder))))).flat();
      }),

    readAll: (take) =>
      withDatabase(async (database) => {
        const { store } = database.transaction('entries');
        let entries = await read(store, undefined, AT_A_TIME);
        while (entries.length > 0) {
          const next = read(store, IDBKeyRange.lowerBound(entries.at(-1)?.[0], true), AT_A_TIME);
          take(entries);
          entries = await next;
        }
      }),

    write: ({ replaceAll, put, remove = [] }) =>
      withDatabase(async (database) => {
        const transaction = database.transaction('entries', 'readwrite', { durability: 'strict' });
        const requests: Promise<unknown>[] = [];
        if (replaceAll) requests.push(transaction.store.clear());
        for (const name of remove) requests.push(transaction.store.delete(name));
        for (const [name, text] of put) requests.push(transaction.store.put(text, name));
        await Promise.all([...requests, transaction.done]);
      }),
  };
}
