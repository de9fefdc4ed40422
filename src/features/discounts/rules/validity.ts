import { DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE } from '@/core/constants/codes';
import { DiscountKind, DiscountRelationType, DiscountType, DiscountUseType } from '@/core/constants/enums';
import { wallClock } from '@/core/utils/wallClock';
import { isClientBirthdayActive, isClientTransferClient } from '@/features/clients/rules/client';
import type { SelectedClient } from '@/features/clients/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount, ProductDiscounts } from '../types';
import type { PricingRun } from './run';
import { checkDiscountValidityTime, findProductRelation, isRelationValid } from './window';

export const isForSpecificProducts = (discount: Discount): boolean =>
  discount.relationType === DiscountRelationType.FOR_SPECIFIC_PRODUCTS;

export const hasTypedValue = (row: InvoiceRow): boolean =>
  row.editableDiscountValue !== null &&
  row.editableDiscountValue !== undefined &&
  row.editableDiscountValue !== DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE;

/** Whether the client on the bill brings this discount along. */
export function canApplyCRMDiscount(
  discount: Discount,
  invoice: Invoice,
  client: SelectedClient | null,
  today: Date,
): boolean {
  if (discount.discountUseType === DiscountUseType.BONUS || !client) return false;
  if (isClientTransferClient(client)) {
    const given = client.transferClient?.discountId;
    return !!invoice.transferClientId && given !== null && given !== undefined && given === discount.discountId;
  }
  if (!invoice.clientCardId) return false;
  if (discount.discountType !== DiscountType.MANUAL) return true;
  const given = client.clientLoyaltyDiscounts?.some((entry) => entry.discountId === discount.discountId) ?? false;
  return given && (!discount.isBirthdayDiscount || isClientBirthdayActive(client, today));
}

export function isDiscountValidForInvoice(discount: Discount, run: PricingRun): boolean {
  const { invoice, client, now } = run;
  if (discount.discountType !== DiscountType.MANUAL) {
    return !discount.onlyWithCard || canApplyCRMDiscount(discount, invoice, client, now);
  }
  if (!discount.wholeInvoice) return true;
  if (discount.discountKind === DiscountKind.PERCENT_UP_TO && invoice.editableDiscountValue === null) return false;
  return invoice.manualDiscounts.includes(discount.discountId) || canApplyCRMDiscount(discount, invoice, client, now);
}

/** Whether one more of the row would still get the row's discounts; else it belongs on a row of its own. */
export function validateRowDiscountsForQuantityIncrease(
  row: InvoiceRow,
  {
    discounts,
    productDiscounts,
    now,
  }: { discounts: readonly Discount[]; productDiscounts: ProductDiscounts; now: Date },
): boolean {
  if (row.discountEnabled !== true || !row.discounts?.length) return true;
  const added = wallClock(new Date(row.addedTime));
  const present = wallClock(now);
  return row.discounts.every((entry) => {
    const discount = discounts.find((candidate) => candidate.discountId === entry.discountId);
    if (!discount || !checkDiscountValidityTime(discount, present)) return false;
    if (!isForSpecificProducts(discount)) return true;
    const relation = findProductRelation(discount, row.productId, productDiscounts);
    return !!relation && isRelationValid(relation, added) && isRelationValid(relation, present);
  });
}
