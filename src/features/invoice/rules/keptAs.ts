import { dequal } from 'dequal/lite';
import { precisionRound, roundMoney } from '@/core/utils/numbers';

const isNothing = (value: unknown): boolean =>
  value === null || value === '' || (Array.isArray(value) && value.length === 0);

const withoutNothings = (value: unknown): unknown =>
  JSON.parse(JSON.stringify([value], (_, each) => (isNothing(each) ? undefined : each)));

/**
 * Nothing may be told by null, by an empty text or list, or be left out, also within lists and records: whoever tells it
 * in another way has changed nothing.
 */
export const isAlike = (a: unknown, b: unknown): boolean =>
  dequal(a, b) || dequal(withoutNothings(a), withoutNothings(b));

/** A back office may keep prices to the cent, rounded or cut. Finer ones say what they are. */
export const isKeptPrice = (there: number, here: number): boolean =>
  there === here || (there === roundMoney(there) && precisionRound(Math.abs(there - here), 4) < 0.01);

/** Each till works these out by itself. What somebody has typed is only the same if it is told to the last digit. */
const WORKED_OUT: ReadonlySet<unknown> = new Set(['discountPrice', 'discountWin', 'discountWinPerUnit']);

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/**
 * The back office says of a field what is known here. It may keep a text with other spaces around it, and to the cent what a
 * discount leaves of a price.
 */
export function isKeptAs(name: unknown, there: unknown, here: unknown): boolean {
  if (isAlike(there, here)) return true;
  if (typeof there === 'string' && typeof here === 'string') return there.trim() === here.trim();
  if (typeof there === 'number' && typeof here === 'number') return WORKED_OUT.has(name) && isKeptPrice(there, here);
  if (!isRecord(there) || !isRecord(here)) return false;
  return Object.keys({ ...there, ...here }).every((each) =>
    isKeptAs(Array.isArray(here) ? name : each, there[each], here[each]),
  );
}
