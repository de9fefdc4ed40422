import { roundMoney } from '@/core/utils/numbers';

/** The most that a card can pay of a bill. */
export const getMaxGiftoAmount = (toPay: number, balance: number): number =>
  Math.max(roundMoney(Math.min(toPay, balance)), 0);

export const isValidGiftoAmount = (amount: number, toPay: number, balance: number): boolean =>
  amount > 0 && amount <= getMaxGiftoAmount(toPay, balance);

/** A typed sum, with a comma or a point; 0 when it is none. */
export const amountOf = (text: string): number => roundMoney(Number(text.replace(',', '.')) || 0);
