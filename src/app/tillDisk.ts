import type { Entries } from '@/core/platform/indexedEntries';
import { indexedEntries } from '@/core/platform/indexedEntries';
import { becomeTheTill } from '@/core/platform/oneTill';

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

let ahead: ReturnType<Entries['readAll']> | null = null;

/** Begins to fetch what the disk holds while the browser still takes in the till's code: a large shop opens sooner. */
export function readAhead(): void {
  ahead = awaitTurn().then(disk.readAll);
  // Whoever restores the state hears of it, and reads again.
  ahead.catch(() => {});
}

export const tillDisk: Entries = {
  ...disk,
  readAll() {
    const begun = ahead;
    ahead = null;
    return begun ?? disk.readAll();
  },
};
