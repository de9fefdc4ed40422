import type { DBSchema, IDBPDatabase } from 'idb';
import { openDB } from 'idb';
import type { LogFiles } from './LogFiles';
import { uploadFromPage } from './uploadFromPage';

/** Shared with the till's sales, so the log takes a little of it only. */
const MOST_OF_ALL_FILES = 20 * 1024 * 1024;

interface Schema extends DBSchema {
  /** Size by path. */
  files: { key: string; value: number };
  /** What was appended, by path and place in the file. */
  pieces: { key: [path: string, at: number]; value: string };
}

type Database = IDBPDatabase<Schema>;

const piecesOf = (path: string): IDBKeyRange => IDBKeyRange.bound([path], [path, []]);

/** The day's own file is younger than the full ones of that day, whose names are longer. */
const byAge = (a: string, b: string): number => (a.replace('.', '~') < b.replace('.', '~') ? -1 : 1);

const open = (name: string): Promise<Database> =>
  openDB<Schema>(name, 1, {
    upgrade(database) {
      database.createObjectStore('files');
      database.createObjectStore('pieces');
    },
  });

async function remove(database: Database, path: string): Promise<void> {
  const transaction = database.transaction(['files', 'pieces'], 'readwrite');
  await Promise.all([
    transaction.objectStore('files').delete(path),
    transaction.objectStore('pieces').delete(piecesOf(path)),
    transaction.done,
  ]);
}

async function append(database: Database, path: string, text: string): Promise<number> {
  const transaction = database.transaction(['files', 'pieces'], 'readwrite');
  const files = transaction.objectStore('files');
  const size = (await files.get(path)) ?? 0;
  await Promise.all([
    files.put(size + text.length, path),
    transaction.objectStore('pieces').put(text, [path, size]),
    transaction.done,
  ]);
  return size;
}

async function move(database: Database, from: string, to: string): Promise<void> {
  const transaction = database.transaction(['files', 'pieces'], 'readwrite');
  const files = transaction.objectStore('files');
  const pieces = transaction.objectStore('pieces');
  const size = await files.get(from);
  if (size === undefined) throw new Error(`No such file: ${from}`);
  const [keys, texts] = await Promise.all([pieces.getAllKeys(piecesOf(from)), pieces.getAll(piecesOf(from))]);
  await Promise.all([
    files.put(size, to),
    files.delete(from),
    pieces.delete(piecesOf(from)),
    ...keys.map(([, at], index) => pieces.put(texts[index] ?? '', [to, at])),
    transaction.done,
  ]);
}

/** A new file makes the oldest ones go when there are too many. */
async function makeRoom(database: Database): Promise<void> {
  const [paths, sizes] = await Promise.all([database.getAllKeys('files'), database.getAll('files')]);
  const size = new Map(paths.map((path, at) => [path, sizes[at] ?? 0]));
  let total = sizes.reduce((sum, one) => sum + one, 0);
  for (const path of paths.sort(byAge).slice(0, -1)) {
    if (total <= MOST_OF_ALL_FILES) return;
    total -= size.get(path) ?? 0;
    await remove(database, path);
  }
}

/** Log files of a till without a host, in the browser's own database. */
export function pageLogFiles(name = 'logFiles'): LogFiles {
  let opened: Promise<Database> | null = null;
  const database = (): Promise<Database> => {
    opened ??= open(name);
    opened.catch(() => {
      opened = null;
    });
    return opened;
  };
  const read = async (path: string): Promise<string> =>
    (await (await database()).getAll('pieces', piecesOf(path))).join('');

  return {
    folder: 'logs',
    exists: async (path) => path === 'logs' || (await (await database()).getKey('files', path)) !== undefined,
    mkdir: async () => {},
    stat: async (path) => ({ size: (await (await database()).get('files', path)) ?? 0 }),
    appendFile: async (path, text) => {
      if ((await append(await database(), path, text)) === 0) await makeRoom(await database());
    },
    moveFile: async (from, to) => move(await database(), from, to),
    readDir: async (folder) => {
      const paths = await (await database()).getAllKeys('files');
      return paths.map((path) => ({ name: path.slice(folder.length + 1) }));
    },
    readFile: read,
    unlink: async (path) => remove(await database(), path),
    uploadFiles: (request) => ({ promise: uploadFromPage(request, read) }),
  };
}
