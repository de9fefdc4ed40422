import { numberToFixed, roundMoney } from '@/core/utils/numbers';
import type { ClientCard } from '@/features/clients/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { PaymentFacts } from '@/features/paymentTypes/types';

export interface CardRefusal {
  reason: 'noClientCard' | 'paymentCantBeNegativeOrZero' | 'paymentTooLarge' | 'notEnoughBalance';
  /** The most that the card can pay. */
  maxSum?: string;
}

/** What a card can pay from its bonus money, which grows by parts of a cent, or from its account and its credit. */
export const spendable = ({ bonusBalance, balance, credit }: ClientCard, purse: PaymentFacts['purse']): number =>
  purse === 'bonusBalance' ? roundMoney(bonusBalance ?? 0) : (balance ?? 0) + Math.abs(credit ?? 0);

/** Why the client's card can't pay this sum; nothing when it can. */
export function refusalOfCard(
  card: ClientCard | null,
  paymentTypeId: number,
  payment: number,
  leftToPay: number,
): CardRefusal | null {
  if (!card) return { reason: 'noClientCard' };
  if (payment <= 0) return { reason: 'paymentCantBeNegativeOrZero' };
  if (payment > roundMoney(leftToPay)) return { reason: 'paymentTooLarge' };
  const available = spendable(card, paymentFacts(paymentTypeId).purse);
  const isEnough = roundMoney(available - payment) >= 0;
  return isEnough ? null : { reason: 'notEnoughBalance', maxSum: numberToFixed(available) };
}
