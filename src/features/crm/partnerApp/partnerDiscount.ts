import { DiscountKind } from '@/core/constants/enums';
import { wallClock } from '@/core/utils/wallClock';
import { isTyped } from '@/features/discounts/rules/manual';
import { checkDiscountValidityTime } from '@/features/discounts/rules/window';
import type { Discount } from '@/features/discounts/types';
import type { InvoiceRow } from '@/features/invoice/types';

/** The partner names a percentage, which would be money or a new price with these. */
export const isUsableForPartner = (discount: Discount): boolean =>
  !isTyped(discount) || discount.discountKind === DiscountKind.PERCENT_UP_TO;

/** On its days, a discount holds for what is ordered then, whenever it comes onto the bill. */
export const holdsFor = (discount: Discount, rows: readonly InvoiceRow[]): boolean =>
  [new Date(), ...rows.map(({ addedTime }) => new Date(addedTime))].some((time) =>
    checkDiscountValidityTime(discount, wallClock(time)),
  );

/**
 * What really goes off, in percent. Some shops set as `discountValue` the most that may go off, others the least that must
 * remain: the smaller reading never gives too much. 0 and 100 set no limit in either.
 */
export function partnerPercentage(wanted: number, { discountValue }: Pick<Discount, 'discountValue'>): number {
  const isLimited = discountValue > 0 && discountValue < 100;
  return isLimited ? Math.min(wanted, discountValue, 100 - discountValue) : Math.min(wanted, 100);
}
