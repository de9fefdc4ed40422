import type { OutputList } from '../layout/tokens';
import type { PrintParams } from '../types';

type Order = Pick<PrintParams, 'ofBill' | 'takesBack'>;

/**
 * The digits of the mark: fonts that every kind of printer knows. Tills of the version before don't know the mark, and
 * print nothing for it; the last font is the usual one again.
 */
const DIGITS: readonly string[] = ['{Font}', '{FontB}'];
const END = '{Font}';
/** Room for every bill's number, and no paper ends with as many fonts by itself. */
const LENGTH = 50;

/** The paper with the bill that it belongs to: the other till may have to print it behind or before what else it has. */
export function markOrder(receipt: Readonly<OutputList>, { ofBill = 0, takesBack }: Order): Readonly<OutputList> {
  // What came from elsewhere without its bill has a number of this till's own.
  if (ofBill <= 0) return receipt;
  const digits = (2 * ofBill + (takesBack ? 1 : 0)).toString(2).padStart(LENGTH, '0');
  return [...receipt, ...Array.from(digits, (digit) => DIGITS[Number(digit)] ?? END), END];
}

/** The paper as it was, and its bill. */
export function readOrder(receipt: Readonly<OutputList>): { receipt: Readonly<OutputList>; order: Order } {
  const digits = receipt.slice(-LENGTH - 1, -1).map((font) => DIGITS.indexOf(font));
  if (digits.length < LENGTH || digits.includes(-1) || receipt.at(-1) !== END) return { receipt, order: {} };
  const number = Number.parseInt(digits.join(''), 2);
  const ofBill = Math.floor(number / 2);
  return { receipt: receipt.slice(0, -LENGTH - 1), order: number % 2 ? { ofBill, takesBack: true } : { ofBill } };
}
