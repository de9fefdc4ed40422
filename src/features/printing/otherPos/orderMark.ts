import type { OutputList } from '../layout/tokens';
import type { PrintParams } from '../types';

type Order = Pick<PrintParams, 'ofBill' | 'alsoOf' | 'takesBack'>;

/**
 * The digits of the mark: fonts that every kind of printer knows. Tills of the version before don't know the mark, and
 * print nothing for it; the last font is the usual one again.
 */
const DIGITS: readonly string[] = ['{Font}', '{FontB}'];
const END = '{Font}';
/** Room for every bill's number, and no paper ends with as many fonts by itself. */
const LENGTH = 50;

function markOf(bill: number, takesBack = false): string[] {
  const digits = (2 * bill + (takesBack ? 1 : 0)).toString(2).padStart(LENGTH, '0');
  return [...Array.from(digits, (digit) => DIGITS[Number(digit)] ?? END), END];
}

/** What the last mark of a paper says; NaN without one. */
function lastNumber(receipt: Readonly<OutputList>): number {
  const digits = receipt.slice(-LENGTH - 1, -1).map((font) => DIGITS.indexOf(font));
  const isMark = digits.length === LENGTH && !digits.includes(-1) && receipt.at(-1) === END;
  return isMark ? Number.parseInt(digits.join(''), 2) : Number.NaN;
}

/**
 * The paper with a mark for each bill that it belongs to, its own last: the other till may have to print it behind or before
 * what else it has.
 */
export function markOrder(receipt: Readonly<OutputList>, { ofBill = 0, alsoOf = [], takesBack }: Order) {
  // What came from elsewhere without its bill has a number of this till's own.
  if (ofBill <= 0) return receipt;
  return [...receipt, ...[...alsoOf, ofBill].flatMap((bill) => markOf(bill, takesBack))];
}

/** The paper as it was, and its bills. */
export function readOrder(marked: Readonly<OutputList>): { receipt: Readonly<OutputList>; order: Order } {
  let receipt = marked;
  const numbers: number[] = [];
  for (let number = lastNumber(receipt); number >= 0; number = lastNumber(receipt)) {
    numbers.push(number);
    receipt = receipt.slice(0, -LENGTH - 1);
  }
  const [own] = numbers;
  if (own === undefined) return { receipt, order: {} };
  const [ofBill, ...alsoOf] = numbers.map((number) => Math.floor(number / 2));
  return { receipt, order: { ofBill, alsoOf, takesBack: own % 2 === 1 } };
}
