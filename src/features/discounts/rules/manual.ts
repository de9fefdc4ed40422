import { DiscountKind, DiscountType, DiscountUseType } from '@/core/constants/enums';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { SelectedClient } from '@/features/clients/types';
import type { DiscountCodeUsage } from '@/features/invoice/types';
import type { Discount, ProductDiscounts } from '../types';
import { isForSpecificProducts } from './validity';
import { findProductRelation } from './window';

/** Who gives a discount by hand, and to whom. */
export interface Giving {
  userGid: number | null | undefined;
  /** The client on the bill. */
  client: SelectedClient | null;
  /** The codes that were redeemed for it. */
  codes: readonly DiscountCodeUsage[] | undefined;
}

const { PERCENT_UP_TO, NEW_MANUAL_PRICE, AMOUNT_UP_TO } = DiscountKind;

const TYPED: readonly number[] = [PERCENT_UP_TO, NEW_MANUAL_PRICE, AMOUNT_UP_TO];

/** How much it takes off is typed when it is given. */
export const isTyped = ({ discountKind }: Pick<Discount, 'discountKind'>): boolean => TYPED.includes(discountKind);

function isGivenByHand(discount: Discount, { userGid, client, codes }: Giving): boolean {
  const { discountId, discountType, discountUseType, userGroup } = discount;
  const isSame = (entry: { discountId: number }) => entry.discountId === discountId;
  if (discountType !== DiscountType.MANUAL || discountUseType !== DiscountUseType.DISCOUNT) return false;
  if (discount.hidden || discount.isBirthdayDiscount) return false;
  if (userGroup?.length && !(userGid && userGroup.includes(userGid))) return false;
  // Without its code it would do nothing.
  if (discount.applyWithCode && !codes?.some(isSame)) return false;
  const brought = client && 'clientLoyaltyDiscounts' in client ? client.clientLoyaltyDiscounts : [];
  return !discount.onlyWithCard || !!brought?.some(isSame);
}

/** Whether a waiter may choose the discount for a whole bill. */
export const isManualInvoiceDiscount = (discount: Discount, giving: Giving): boolean =>
  !!discount.wholeInvoice && discount.discountKind !== NEW_MANUAL_PRICE && isGivenByHand(discount, giving);

/** The same for a row with that product. */
export function isManualRowDiscount(
  discount: Discount,
  productId: number,
  productDiscounts: ProductDiscounts,
  giving: Giving,
): boolean {
  const isForRow = !discount.wholeInvoice && discount.discountKind !== AMOUNT_UP_TO;
  const isRelated = !isForSpecificProducts(discount) || !!findProductRelation(discount, productId, productDiscounts);
  return isForRow && isRelated && isGivenByHand(discount, giving);
}

/** What is kept of the number that was typed: of a percentage the share that remains to be paid. */
export const keptValue = ({ discountKind }: Pick<Discount, 'discountKind'>, typed: number): number =>
  precisionRound(discountKind === PERCENT_UP_TO ? 100 - typed : typed, DISCOUNT_DECIMALS);

/** The most that may be typed; undefined without a limit. A new price may be no higher than the old one. */
export function mostTyped({ discountKind, discountValue }: Discount, price?: number): number | undefined {
  if (discountKind === NEW_MANUAL_PRICE) return price;
  return discountKind === AMOUNT_UP_TO
    ? discountValue || undefined
    : precisionRound(100 - discountValue, DISCOUNT_DECIMALS);
}
