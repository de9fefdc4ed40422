import type { Entries } from '@/core/platform/indexedEntries';
import { indexedEntries } from '@/core/platform/indexedEntries';
import { becomeTheTill } from '@/core/platform/oneTill';
import type { SliceName } from '@/core/store/state';

/** The slices that the list of waiters is drawn from. */
export const FIRST_SCREEN: readonly SliceName[] = [
  'auth',
  'cashpoint',
  'config',
  'dataSync',
  'localConfig',
  'modules',
  'translations',
  'user',
];

const disk = indexedEntries('persistStore');

let turn: Promise<void> | null = null;
let isWaiting = false;
let sayWhyItWaits = (): void => {};

/** Resolves when no other page of this browser works on what the disk holds. */
export function awaitTurn(whileWaiting = sayWhyItWaits): Promise<void> {
  sayWhyItWaits = whileWaiting;
  if (isWaiting) sayWhyItWaits();
  turn ??= becomeTheTill(() => {
    isWaiting = true;
    sayWhyItWaits();
  });
  return turn;
}

let ahead: ReturnType<Entries['readFolders']> | null = null;

/** Begins to fetch what the first screen shows while the browser still takes in the till's code. */
export function readAhead(): void {
  ahead = awaitTurn().then(() => disk.readFolders(FIRST_SCREEN));
  // Whoever restores the state hears of it, and reads again.
  ahead.catch(() => {});
}

export const tillDisk: Entries = {
  ...disk,
  readFolders(folders) {
    const begun = folders === FIRST_SCREEN ? ahead : null;
    ahead = null;
    return begun ?? disk.readFolders(folders);
  },
};
