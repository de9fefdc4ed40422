/*
 * Decides whether a client's card fits a way of paying, and answers with the translation key of
 * the reason or with null when it does.
 */
import { ClientCardUseType, PaymentTypeId } from '@/core/constants/enums';
import { roundMoney } from '@/core/utils/numbers';
import type { ClientCard } from '@/features/clients/types';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import type { Discount } from '@/features/discounts/types';
import type { PlainTranslationKey } from '@/translations/key';

/**
 * For these two the card's use type alone decides; other payment types need a bonus discount and
 * bonus money.
 */
const neededUse = new Map<number, number>([
  [PaymentTypeId.discountPayCard, ClientCardUseType.DiscountPayCard],
  [PaymentTypeId.creditCard, ClientCardUseType.CreditCard],
]);

/** Why this card can't pay that way. */
export function refusalOf(
  card: ClientCard,
  paymentTypeId: number,
  discounts: readonly Discount[],
): PlainTranslationKey | null {
  const use = neededUse.get(paymentTypeId);
  if (use !== undefined) return card.cardUseType === use ? null : 'labels.clients.clientCantUsePayment';
  if (!findBonusDiscount(card, discounts)) return 'labels.clients.clientCantUsePayment';
  // Rounding comes first, so that a tiny remainder of earlier sums doesn't count as money.
  return roundMoney(card.bonusBalance) > 0 ? null : 'labels.clients.clientOutOfBonusMoney';
}
