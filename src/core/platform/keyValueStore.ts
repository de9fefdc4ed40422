import { perStore } from '@/core/store/holder';
import type { Entries } from './indexedEntries';
import { indexedEntries } from './indexedEntries';

const place = perStore((): { entries: Entries } => ({ entries: indexedEntries('keyValueStore') }));

/**
 * Small texts of this device that a log-out leaves alone, such as its tokens; their names begin with "@VornexPOS:".
 * Each rejects when the disk fails.
 */
export const keyValueStore = {
  get: async (name: string): Promise<string | null> => (await place().entries.get(name)) ?? null,
  set: (name: string, text: string): Promise<void> => keyValueStore.setAll(new Map([[name, text]])),
  /** All of them are there after a power cut, or none. */
  setAll: (texts: ReadonlyMap<string, string>): Promise<void> => place().entries.write({ put: texts }),
  remove: (name: string): Promise<void> => place().entries.write({ put: new Map(), remove: [name] }),
};

/** A simulated till keeps its own. */
export function setKeyValueEntries(entries: Entries): void {
  place().entries = entries;
}
