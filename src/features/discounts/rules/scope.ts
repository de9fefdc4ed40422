/*
 * Finds the rows of a bill that a discount covers, with the totals that pricing shares amounts by.
 * The search narrows from the whole bill to a product and then to single rows, and each stage can
 * end it early. Thresholds count rows that cannot be discounted themselves, while the resulting
 * scope holds just those that can. Results are kept in the run, so its rows and discounts must not
 * change once scopes have been asked for.
 */
import { DiscountKind, DiscountType } from '@/core/constants/enums';
import { groupBy } from '@/core/utils/lists';
import type { InvoiceRow } from '@/features/invoice/types';
import type { Discount, PriceClasses } from '../types';
import type { BillProduct, DiscountScope, PricingRun, TimedRow } from './run';
import { totalsOf } from './run';
import { canApplyCRMDiscount, hasTypedValue, isForSpecificProducts } from './validity';
import { checkDiscountValidityTime, findProductRelation, isRelationValid } from './window';

export function priceInClass(classes: PriceClasses, priceClass: number, productId: number): number | undefined {
  // Own keys alone count, so a name inherited from Object.prototype is not taken for a class or
  // product. Undefined means that there is no price, which differs from a price of 0.
  const prices = Object.hasOwn(classes, priceClass) ? classes[priceClass]?.prices : undefined;
  return prices && Object.hasOwn(prices, productId) ? prices[productId] : undefined;
}

/**
 * A discount without a threshold is not reached by any total; meeting the threshold exactly is
 * enough.
 */
const reaches = (total: number, threshold: number | null | undefined): boolean =>
  threshold !== null && threshold !== undefined && total >= threshold;

/** The product's rows at times when the discount is about it; `among` says which of them count. */
function getRelatedRows(discount: Discount, product: BillProduct, among: readonly TimedRow[], run: PricingRun) {
  if (!isForSpecificProducts(discount)) return among;
  const relation = findProductRelation(discount, product.productId, run.productDiscounts);
  // The relation is tested against the time each row was added, so one product may have rows both
  // in and out.
  return relation ? among.filter(({ addedAt }) => isRelationValid(relation, addedAt)) : [];
}

/** What the bill has to bring for any row: the guest's code, or a full basket. */
function isEarned(discount: Discount, run: PricingRun): boolean {
  const { discountId, discountType, disQuantity, disSum, applyWithCode } = discount;
  if (applyWithCode && !run.invoice.discountCodeUsages?.some((usage) => usage.discountId === discountId)) return false;
  const countsQuantity = discountType === DiscountType.BY_QUANTITY_OVER_PRODUCTS;
  if (!countsQuantity && discountType !== DiscountType.BY_SUM_OVER_PRODUCTS) return true;
  // Takes all the product's rows and not just the takers, so a printed row still helps to fill the
  // basket.
  const related = run.products.flatMap((product) => getRelatedRows(discount, product, product.rows, run));
  const totals = totalsOf(related.map(({ row }) => row));
  return countsQuantity ? reaches(totals.quantity, disQuantity) : reaches(totals.money, disSum);
}

function isThresholdReached({ discountType, disQuantity, disSum }: Discount, { totals }: BillProduct): boolean {
  if (discountType === DiscountType.BY_QUANTITY) return reaches(totals.quantity, disQuantity);
  return discountType !== DiscountType.BY_SUM || reaches(totals.money, disSum);
}

/** A discount for single rows: the waiter chose it for this one, or the client brings it along. */
function isChosenFor(discount: Discount, row: InvoiceRow, isGiven: boolean): boolean {
  // Even a discount that the client brings along needs a typed value on the row, since the
  // percentage comes from there.
  if (discount.discountKind === DiscountKind.PERCENT_UP_TO && !hasTypedValue(row)) return false;
  return isGiven || row.manualDiscounts?.[0] === discount.discountId;
}

function findRows(discount: Discount, run: PricingRun): InvoiceRow[] {
  if (!isEarned(discount, run)) return [];
  const isForRows = discount.discountType === DiscountType.MANUAL && !discount.wholeInvoice;
  const isGiven = isForRows && canApplyCRMDiscount(discount, run.invoice, run.client, run.now);
  const isNewList = discount.discountKind === DiscountKind.FROM_PRICE_CLASS;
  const rows: InvoiceRow[] = [];
  for (const product of run.products) {
    if (!isThresholdReached(discount, product)) continue;
    // Other kinds get 0 as a placeholder, so that the undefined check below drops just the
    // products missing from the price class.
    const price = isNewList ? priceInClass(run.priceClasses, discount.discountValue, product.productId) : 0;
    if (price === undefined) continue;
    for (const { row, addedAt } of getRelatedRows(discount, product, product.takers, run)) {
      if (isForRows && !isChosenFor(discount, row, isGiven)) continue;
      // A price class must not make a dish dearer; an equal price still passes.
      if (isNewList && price > row.plannedPrice) continue;
      if (checkDiscountValidityTime(discount, addedAt)) rows.push(row);
    }
  }
  return rows;
}

const getTotalsByProduct = (rows: readonly InvoiceRow[]): DiscountScope['byProduct'] =>
  new Map(
    Array.from(
      groupBy(rows, ({ productId }) => productId),
      ([productId, same]) => [productId, totalsOf(same)],
    ),
  );

export function getDiscountScope(discount: Discount, run: PricingRun): DiscountScope {
  // The key is the discount object itself, so a copy with the same id would be worked out again.
  const known = run.scopes.get(discount);
  if (known) return known;
  const rows = findRows(discount, run);
  // The types over products leave this null, which makes pricing count the scope as a whole.
  const isByProduct =
    discount.discountType === DiscountType.BY_QUANTITY || discount.discountType === DiscountType.BY_SUM;
  const scope = { rows, totals: totalsOf(rows), byProduct: isByProduct ? getTotalsByProduct(rows) : null };
  run.scopes.set(discount, scope);
  return scope;
}
