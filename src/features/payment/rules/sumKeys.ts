import type { NumberRules } from '@/components/inputs/acceptNumber';
import { acceptNumber } from '@/components/inputs/acceptNumber';
import { DECIMALS_TO_ROUND, DECIMALS_TO_SHOW, MAX_QUANTITY_LENGTH } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';

export interface EnteredSum {
  text: string;
  /** It was only proposed: the next key begins a new sum. */
  isReplaced: boolean;
}

const SUM: NumberRules = { allowNegative: false, toFixedDecimal: DECIMALS_TO_SHOW };

const isShort = (text: string): boolean => text.length < MAX_QUANTITY_LENGTH;

const typed = (text: string): EnteredSum => ({ text, isReplaced: false });

/** A digit, ".", "backspace", or the empty text that clears all. */
export function withKey(sum: EnteredSum, key: string | number): EnteredSum {
  if (key === '') return typed('');
  if (key === 'backspace') return typed(sum.isReplaced ? '' : sum.text.slice(0, -1));
  const text = acceptNumber(`${sum.isReplaced ? '' : sum.text}${key}`, SUM);
  return text !== null && isShort(text) ? typed(text) : sum;
}

/** A sum that came as a whole, such as by paste; null when it is none. */
export function withText(text: string): EnteredSum | null {
  const sum = acceptNumber(text, SUM);
  return sum !== null && isShort(sum) ? { text: sum, isReplaced: true } : null;
}

/** Banknotes add up as they are laid on the counter. */
export function withBanknote({ text, isReplaced }: EnteredSum, note: number): EnteredSum {
  const before = isReplaced ? 0 : Number.parseFloat(text);
  if (!before) return typed(`${note}`);
  const total = `${precisionRound(before + note, DECIMALS_TO_ROUND)}`;
  return typed(isShort(total) ? total : text);
}
