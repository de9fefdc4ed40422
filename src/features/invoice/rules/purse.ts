import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { withFields } from '@/core/store/reducer';
import { precisionRound } from '@/core/utils/numbers';
import { paymentFacts } from '@/features/paymentTypes/facts';

export const roundBalance = (sum: number): number => precisionRound(sum, DECIMALS_TO_ROUND);

/** What a payment says of the card that it came from. */
export interface CardPayment {
  paymentType: number;
  paymentSum: number;
  clientCardId: number | null;
}

interface Purses {
  clientCardId: number | null;
  balance: number;
  bonusBalance: number;
}

/** A card once it has paid (-1), or has its money back (1). Others keep what they have. */
export function afterPayment<Card extends Purses>(
  card: Card,
  { paymentType, paymentSum, clientCardId }: CardPayment,
  sign: 1 | -1,
): Card {
  const { purse } = paymentFacts(paymentType);
  if (!purse || !clientCardId || clientCardId !== card.clientCardId) return card;
  return withFields(card, { [purse]: roundBalance((card[purse] ?? 0) + sign * paymentSum) } as Partial<Card>);
}
