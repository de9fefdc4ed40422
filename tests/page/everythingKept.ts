import { openDB } from 'idb';

/** All that this page has ever written to the device: state, tokens and log files. */
export async function everythingKept(): Promise<string> {
  const kept: unknown[] = [{ ...localStorage }, { ...sessionStorage }];
  for (const { name = '' } of await indexedDB.databases()) {
    const database = await openDB(name);
    for (const store of database.objectStoreNames) {
      kept.push(await database.getAllKeys(store), await database.getAll(store));
    }
    database.close();
  }
  return JSON.stringify(kept);
}
