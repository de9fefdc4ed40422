import { numberToFixed, precisionRound, roundMoney } from '@/core/utils/numbers';
import type { ClientCard } from '@/features/clients/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { spendable } from './clientCardLimits';

/** A cent that binary noise has taken mustn't be missing. */
const cutToCents = (sum: number): number => Math.max(0, Math.floor(precisionRound(sum * 100, 6)) / 100);

function fromAccount(toPay: number, card: ClientCard): number {
  if (typeof card.balance !== 'number' || typeof card.credit !== 'number') return 0;
  const most = spendable(card, 'balance');
  return roundMoney(most - toPay) >= 0 ? toPay : cutToCents(most);
}

/** What a payment is offered at: all that is left to pay, or as much as the client's card can. */
export function proposedSum(toPay: number, paymentTypeId: number, card: ClientCard | null): string {
  const { purse } = paymentFacts(paymentTypeId);
  if (card && purse === 'bonusBalance' && typeof card.bonusBalance === 'number') {
    return numberToFixed(Math.min(toPay, card.bonusBalance));
  }
  return numberToFixed(card && purse === 'balance' ? fromAccount(toPay, card) : toPay);
}
