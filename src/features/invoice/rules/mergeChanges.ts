import { dequal } from 'dequal/lite';
import { actionTime, isLater } from '@/core/utils/timeStamps';

/** A head or a row; `before` is what the back office has of it since it was changed here. */
interface Changed {
  lastUpdateTime: string;
  rowStatus?: number;
}

/** Each mark of a row's status is changed by itself. */
const mergeBits = (before: number, here: number, there: number): number => {
  const changedHere = before ^ here;
  return (there & ~changedHere) | (here & changedHere);
};

/** Two different states of a record never have the same time, or nobody could tell which one holds. */
const timeOfMerged = (here: string, there: string | undefined): string =>
  !there || isLater(here, there) ? here : actionTime(Math.max(Date.now(), Date.parse(there) + 1));

/**
 * Two tills at one bill: what was changed here is laid over the copy from there, and nothing else, so that whoever saves
 * last undoes nothing of the other's. Of what both have changed the later one holds.
 */
export function mergeChanges<R extends Changed & { before?: Partial<R>; sentLast?: Partial<R> }>(
  here: R,
  there: Partial<R>,
): R {
  const { before, sentLast } = here;
  if (!before) return { ...there, ...here };
  const isThereLater = isLater(there.lastUpdateTime, here.lastUpdateTime);
  const merged = { ...here };
  for (const name of Object.keys(there) as (keyof R)[]) {
    const isOwnChange = !dequal(here[name], before[name]);
    // What comes back as it was sent from here is no change of theirs, though nobody said that it had arrived.
    const isTheirChange = !dequal(there[name], before[name]) && !dequal(there[name], sentLast?.[name]);
    if (!isOwnChange || (isThereLater && isTheirChange)) merged[name] = there[name] as R[keyof R];
  }
  if (here.rowStatus !== undefined && there.rowStatus !== undefined) {
    merged.rowStatus = mergeBits(before.rowStatus ?? here.rowStatus, here.rowStatus, there.rowStatus);
  }
  return { ...merged, lastUpdateTime: timeOfMerged(here.lastUpdateTime, there.lastUpdateTime) };
}
