import { DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { WallClock } from '@/core/utils/wallClock';
import type { ClientCard } from '@/features/clients/types';
import type { Discount } from '../types';
import { checkDiscountValidityTime } from './window';

export type BonusDiscount = Discount & { priority: number };

/** The discount by which a card collects and spends bonus; with a time only one that holds then. */
export function findBonusDiscount(
  client: Partial<Pick<ClientCard, 'clientLoyaltyDiscounts'>>,
  discounts: readonly Discount[],
  time?: WallClock,
): BonusDiscount | null {
  let found: BonusDiscount | null = null;
  for (const { discountId, priority: place } of client.clientLoyaltyDiscounts ?? []) {
    const discount = discounts.find((candidate) => candidate.discountId === discountId);
    if (discount?.discountType !== DiscountType.MANUAL || discount.discountUseType !== DiscountUseType.BONUS) continue;
    if (time && !checkDiscountValidityTime(discount, time)) continue;
    const priority = place ?? Number.POSITIVE_INFINITY;
    if (!found || priority <= found.priority) found = { ...discount, priority };
  }
  return found;
}
