import { dequal } from 'dequal/lite';

type Fields = Record<string, unknown>;

/** Marks that are kept as bits: each of them is changed by itself. */
const BITS = 'rowStatus';

const mergeBits = (before: number, here: number, there: number): number => {
  const changedHere = before ^ here;
  return (there & ~changedHere) | (here & changedHere);
};

/**
 * Two tills at one bill: what was changed here since `before` is laid over the copy from there, and nothing else, so that
 * whoever saves last undoes nothing of the other's. Of what both have changed the later one holds.
 */
export function mergeChanges(before: Fields, here: Fields, there: Fields, isThereLater: boolean): Fields {
  const merged: Fields = { ...here };
  for (const [name, copy] of Object.entries(there)) {
    const [earlier, own] = [before[name], here[name]];
    if (name === BITS) merged[name] = mergeBits(Number(earlier ?? own), Number(own), Number(copy));
    else if (dequal(own, earlier) || (isThereLater && !dequal(copy, earlier))) merged[name] = copy;
  }
  return merged;
}
