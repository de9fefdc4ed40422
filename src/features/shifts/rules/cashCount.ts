import { acceptNumber } from '@/components/inputs/acceptNumber';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { roundMoney } from '@/core/utils/numbers';

/** The cash in a drawer as somebody enters it. */
export interface CashCount {
  /** The sum as typed, or as the notes and coins make it. */
  cashSum: string;
  /** How many of each note and coin were counted, by their value in thousandths. */
  numberOfBanknotes: Readonly<Record<number, number>>;
}

export const nothingCounted: CashCount = { cashSum: '', numberOfBanknotes: {} };

/** Whoever types a sum has given up counting. */
export const withTypedSum = (cashSum: string): CashCount => ({ cashSum, numberOfBanknotes: {} });

/** A key of the pad: a digit, ".", "backspace", or the empty text that clears all. */
export function withCashKey({ cashSum, numberOfBanknotes }: CashCount, key: string): CashCount {
  if (key === '') return nothingCounted;
  if (key === 'backspace') return withTypedSum(cashSum.slice(0, -1));
  const isNew = cashSum === '0' || Object.keys(numberOfBanknotes).length > 0;
  const sum = acceptNumber((isNew ? '' : cashSum) + key, { allowNegative: false, toFixedDecimal: DECIMALS_TO_SHOW });
  return withTypedSum(sum ?? cashSum);
}

/** `count` is NaN when its field was emptied. */
export function withBanknotes({ numberOfBanknotes }: CashCount, objectId: number, count: number): CashCount {
  const counts: Record<number, number> = { ...numberOfBanknotes };
  delete counts[objectId];
  if (!Number.isNaN(count)) counts[objectId] = count;
  const entries = Object.entries(counts);
  if (entries.length === 0) return nothingCounted;
  const thousandths = entries.reduce((sum, [value, number]) => sum + Number(value) * number, 0);
  return { cashSum: `${roundMoney(thousandths / 1000)}`, numberOfBanknotes: counts };
}

/** The sum as money; an empty text counts as nothing. */
export const cashOf = (cashSum: string): number => roundMoney(Number.parseFloat(cashSum) || 0);
