import type { Clock } from '@/core/utils/clock';
import type { Entries, EntryChanges } from './indexedEntries';

/** What outlives a till that is started again. */
export type Disk = Map<string, string>;

export interface MemoryEntries extends Entries {
  /** The machine dies: what isn't on the disk by now never gets there, and nobody hears of what is. */
  cut(): void;
}

function apply(disk: Disk, { replaceAll, put, remove = [] }: EntryChanges): void {
  if (replaceAll) disk.clear();
  for (const name of remove) disk.delete(name);
  for (const [name, text] of put) disk.set(name, text);
}

/** A disk that tests and simulations can look into. A write lands half-way through the time that it takes. */
export function memoryEntries(disk: Disk, clock?: Clock, writeTime = 0): MemoryEntries {
  let isCut = false;

  const wait = async (milliseconds: number): Promise<void> => {
    if (clock && milliseconds > 0) await new Promise<void>((resolve) => clock.setTimeout(resolve, milliseconds));
    if (isCut) await new Promise(() => {});
  };

  return {
    async get(name) {
      await wait(0);
      return disk.get(name);
    },
    async readFolders(folders) {
      await wait(0);
      return [...disk].filter(([name]) => folders.some((folder) => name.startsWith(`${folder}/`)));
    },
    async readAll(take) {
      await wait(0);
      take([...disk]);
    },
    async write(changes) {
      await wait(writeTime / 2);
      apply(disk, changes);
      await wait(writeTime / 2);
    },
    cut() {
      isCut = true;
    },
  };
}
