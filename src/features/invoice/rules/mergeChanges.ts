import { dequal } from 'dequal/lite';
import { actionTime, isLater } from '@/core/utils/timeStamps';

interface Content {
  lastUpdateTime: string;
  rowStatus?: number;
}

/** A head or a row; `before` is what the back office has of it since it was changed here. */
type Changed<C extends Content> = C & { own: { before?: Partial<C>; sentLast?: Partial<C> } };

/** Each mark of a row's status is changed by itself. */
function mergeBits(here: number, there: number, known: readonly number[]): number {
  const changedHere = known.reduce((bits, status) => bits | (status ^ here), 0);
  return (there & ~changedHere) | (here & changedHere);
}

/** Two different states of a record never have the same time, or nobody could tell which one holds. */
function timeOfMerged({ lastUpdateTime, own }: Changed<Content>, there = ''): string {
  const wasSent = own.sentLast?.lastUpdateTime === lastUpdateTime;
  if (!there || (isLater(lastUpdateTime, there) && !wasSent)) return lastUpdateTime;
  return actionTime(Math.max(Date.now(), Date.parse(there) + 1));
}

/**
 * What was typed for a discount is a share, an amount or a price, by the discount that it was typed for: of two tills'
 * changes one holds whole.
 */
const DISCOUNT: readonly string[] = ['manualDiscounts', 'editableDiscountValue', 'discount1'];

/** The fields that were told, each by itself but for those that change together. */
function fieldGroups<C extends Content>(there: Partial<C>, here: C): (keyof C)[][] {
  const told = Object.keys(there);
  const others = told.filter((name) => !DISCOUNT.includes(name)).map((name) => [name]);
  const discount = DISCOUNT.filter((name) => name in there || name in here);
  return (others.length < told.length ? [discount, ...others] : others) as (keyof C)[][];
}

/**
 * Two tills at one bill: what was changed here is laid over the copy from there, and nothing else, so that whoever saves
 * last undoes nothing of the other's. Of what both have changed the later one holds.
 */
export function mergeChanges<C extends Content, R extends Changed<C>>(here: R, there: Partial<C>): R {
  const { before, sentLast } = here.own;
  if (!before) return { ...there, ...here, own: { ...here.own, before: there } };
  const isThereLater = isLater(there.lastUpdateTime, here.lastUpdateTime);
  const merged = { ...here };
  // Also when it was changed and back again: what was sent in between may have arrived.
  const isOwnChange = (name: keyof C) =>
    !dequal(here[name], before[name]) || (!!sentLast && !dequal(here[name], sentLast[name]));
  // What comes back as it was sent from here is no change of theirs, though nobody said that it had arrived.
  const isTheirChange = (name: keyof C) => !dequal(there[name], before[name]) && !dequal(there[name], sentLast?.[name]);
  for (const names of fieldGroups<C>(there, here)) {
    if (names.some(isOwnChange) && !(isThereLater && names.some(isTheirChange))) continue;
    for (const name of names) merged[name] = there[name] as R[keyof C];
  }
  if (here.rowStatus !== undefined && there.rowStatus !== undefined) {
    const known = [before.rowStatus, sentLast?.rowStatus].filter((status) => status !== undefined);
    merged.rowStatus = mergeBits(here.rowStatus, there.rowStatus, known);
  }
  return {
    ...merged,
    lastUpdateTime: timeOfMerged(here, there.lastUpdateTime),
    own: { ...here.own, before: dequal(before, there) ? before : there },
  };
}
