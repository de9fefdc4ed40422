import { DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE } from '@/core/constants/codes';
import { DiscountKind, DiscountRelationType, DiscountType, DiscountUseType } from '@/core/constants/enums';
import { wallClock } from '@/core/utils/wallClock';
import { isClientBirthdayActive, isClientTransferClient } from '@/features/clients/rules/client';
import type { SelectedClient } from '@/features/clients/types';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount, PriceClasses, ProductDiscounts } from '../types';
import type { PricingRun } from './run';
import { totalsOf } from './run';
import { checkDiscountValidityTime, isProductRelationValid } from './window';

export const isForSpecificProducts = (discount: Discount): boolean =>
  discount.relationType === DiscountRelationType.FOR_SPECIFIC_PRODUCTS;

export const hasTypedValue = (row: InvoiceRow): boolean =>
  row.editableDiscountValue !== null &&
  row.editableDiscountValue !== undefined &&
  row.editableDiscountValue !== DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE;

/** Whether the row's discounts may be changed at all. */
export function canApplyDiscountsToRow(row: InvoiceRow, mayDiscountPrinted: boolean): boolean {
  if (row.paidWithBonusPoints || row.discountEnabled === false) return false;
  return !isPrinted(row.rowStatus) || mayDiscountPrinted;
}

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

function isRowDiscountChosen(discount: Discount, row: InvoiceRow, run: PricingRun): boolean {
  if (discount.discountKind === DiscountKind.PERCENT_UP_TO && !hasTypedValue(row)) return false;
  if (row.manualDiscounts?.[0] === discount.discountId) return true;
  return run.once(discount, 'givenByClient', () => canApplyCRMDiscount(discount, run.invoice, run.client, run.now));
}

export function priceInClass(classes: PriceClasses, priceClass: number, productId: number): number | undefined {
  const prices = Object.hasOwn(classes, priceClass) ? classes[priceClass]?.prices : undefined;
  return prices && Object.hasOwn(prices, productId) ? prices[productId] : undefined;
}

function relatedTotals(discount: Discount, run: PricingRun) {
  return run.once(discount, 'related', () =>
    totalsOf(
      isForSpecificProducts(discount)
        ? run.rows.filter((row) =>
            isProductRelationValid(discount, row.productId, run.addedAt(row), run.productDiscounts),
          )
        : run.rows,
    ),
  );
}

const reaches = (total: number, threshold: number | null | undefined): boolean =>
  threshold !== null && threshold !== undefined && total >= threshold;

function isThresholdReached(discount: Discount, row: InvoiceRow, run: PricingRun): boolean {
  switch (discount.discountType) {
    case DiscountType.BY_QUANTITY:
      return reaches(run.productTotals(row.productId).quantity, discount.disQuantity);
    case DiscountType.BY_QUANTITY_OVER_PRODUCTS:
      return reaches(relatedTotals(discount, run).quantity, discount.disQuantity);
    case DiscountType.BY_SUM:
      return reaches(run.productTotals(row.productId).money, discount.disSum);
    case DiscountType.BY_SUM_OVER_PRODUCTS:
      return reaches(relatedTotals(discount, run).money, discount.disSum);
    default:
      return true;
  }
}

/** Judged at the time when the row was added: what was ordered in happy hour keeps its price after it. */
export function isDiscountValidForRow(discount: Discount, row: InvoiceRow, run: PricingRun): boolean {
  if (row.paidWithBonusPoints || row.discountEnabled !== true) return false;
  if (row.quantity === 0 || row.plannedPrice === 0) return false;
  const time = run.addedAt(row);
  if (!checkDiscountValidityTime(discount, time)) return false;
  if (isForSpecificProducts(discount) && !isProductRelationValid(discount, row.productId, time, run.productDiscounts)) {
    return false;
  }
  const isRowDiscount = discount.discountType === DiscountType.MANUAL && !discount.wholeInvoice;
  if (isRowDiscount && !isRowDiscountChosen(discount, row, run)) return false;
  if (discount.discountKind === DiscountKind.FROM_PRICE_CLASS) {
    const price = priceInClass(run.priceClasses, discount.discountValue, row.productId);
    if (price === undefined || price > row.plannedPrice) return false;
  }
  if (
    discount.applyWithCode &&
    !run.invoice.discountCodeUsages?.some((usage) => usage.discountId === discount.discountId)
  ) {
    return false;
  }
  return isThresholdReached(discount, row, run);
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
    return (
      !isForSpecificProducts(discount) ||
      [added, present].every((time) => isProductRelationValid(discount, row.productId, time, productDiscounts))
    );
  });
}
