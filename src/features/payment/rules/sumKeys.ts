import { DECIMALS_TO_ROUND, MAX_QUANTITY_LENGTH } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';

export interface EnteredSum {
  text: string;
  /** It was only proposed: the next key begins a new sum. */
  isReplaced: boolean;
}

const isShort = (text: string): boolean => text.length < MAX_QUANTITY_LENGTH;
const isSum = (text: string): boolean => /^\d+\.?\d{0,2}$/.test(text) && isShort(text);

const typed = (text: string): EnteredSum => ({ text, isReplaced: false });

/** A digit, ".", "backspace", or the empty text that clears all. */
export function withKey(sum: EnteredSum, key: string | number): EnteredSum {
  if (key === '') return typed('');
  if (key === 'backspace') return typed(sum.isReplaced ? '' : sum.text.slice(0, -1));
  const text = `${sum.isReplaced ? '' : sum.text}${key}`;
  return isSum(text) ? typed(text) : sum;
}

/** Banknotes add up as they are laid on the counter. */
export function withBanknote({ text, isReplaced }: EnteredSum, note: number): EnteredSum {
  const before = isReplaced ? 0 : Number.parseFloat(text);
  if (!before) return typed(`${note}`);
  const total = `${precisionRound(before + note, DECIMALS_TO_ROUND)}`;
  return typed(isShort(total) ? total : text);
}
