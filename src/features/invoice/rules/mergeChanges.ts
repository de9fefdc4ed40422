import { dequal } from 'dequal/lite';
import { actionTime, isLater } from '@/core/utils/timeStamps';

/** A head or a row; `before` is what the back office has of it since it was changed here. */
interface Changed {
  lastUpdateTime: string;
  rowStatus?: number;
}

/** Each mark of a row's status is changed by itself. */
function mergeBits(here: number, there: number, known: readonly number[]): number {
  const changedHere = known.reduce((bits, status) => bits | (status ^ here), 0);
  return (there & ~changedHere) | (here & changedHere);
}

/** Two different states of a record never have the same time, or nobody could tell which one holds. */
function timeOfMerged({ lastUpdateTime, sentLast }: Changed & { sentLast?: Partial<Changed> }, there = ''): string {
  const wasSent = sentLast?.lastUpdateTime === lastUpdateTime;
  if (!there || (isLater(lastUpdateTime, there) && !wasSent)) return lastUpdateTime;
  return actionTime(Math.max(Date.now(), Date.parse(there) + 1));
}

/**
 * Two tills at one bill: what was changed here is laid over the copy from there, and nothing else, so that whoever saves
 * last undoes nothing of the other's. Of what both have changed the later one holds.
 */
export function mergeChanges<R extends Changed & { before?: Partial<R>; sentLast?: Partial<R> }>(
  here: R,
  there: Partial<R>,
): R {
  const { before, sentLast } = here;
  if (!before) return { ...there, ...here, before: there };
  const isThereLater = isLater(there.lastUpdateTime, here.lastUpdateTime);
  const merged = { ...here };
  for (const name of Object.keys(there) as (keyof R)[]) {
    // Also when it was changed and back again: what was sent in between may have arrived.
    const isOwnChange = !dequal(here[name], before[name]) || (!!sentLast && !dequal(here[name], sentLast[name]));
    // What comes back as it was sent from here is no change of theirs, though nobody said that it had arrived.
    const isTheirChange = !dequal(there[name], before[name]) && !dequal(there[name], sentLast?.[name]);
    if (!isOwnChange || (isThereLater && isTheirChange)) merged[name] = there[name] as R[keyof R];
  }
  if (here.rowStatus !== undefined && there.rowStatus !== undefined) {
    const known = [before.rowStatus, sentLast?.rowStatus].filter((status) => status !== undefined);
    merged.rowStatus = mergeBits(here.rowStatus, there.rowStatus, known);
  }
  return {
    ...merged,
    before: dequal(before, there) ? before : there,
    lastUpdateTime: timeOfMerged(here, there.lastUpdateTime),
  };
}
