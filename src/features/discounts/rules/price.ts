/*
 * Works out what a chain of discounts leaves of a row's unit price, and how much that takes off
 * the row. The price runs through the chain: each discount starts from what the one before it
 * left, and its type decides whether it applies directly or through a quantity or sum rule. Totals
 * for sharing amounts and counting blocks come from the discount's scope, which the run keeps.
 * Chains have to pass through orderDiscountsByKind first, because the walk itself does not sort.
 */
import { DiscountKind, DiscountType } from '@/core/constants/enums';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { InvoiceRow } from '@/features/invoice/types';
import type { Discount, RowDiscount, RowPricing } from '../types';
import type { PricingRun, Totals } from './run';
import { getDiscountScope, priceInClass } from './scope';
import { hasTypedValue } from './validity';

/**
 * Stands in for a product with no rows in the scope; the rules below test for zero before they
 * divide by a total.
 */
const NOTHING: Totals = { quantity: 0, money: 0 };

const round4 = (value: number): number => precisionRound(value, DISCOUNT_DECIMALS);

/** Takes an amount off a price, never below nothing; a price that is already below nothing stays. */
const lessAmount = (price: number, amount: number): number =>
  price < 0 ? price : round4(Math.min(price, Math.max(0, price - amount)));

/** What a threshold counts: the scope's rows, for discounts by product only those of the same one. */
function countedTotals(discount: Discount, row: InvoiceRow, run: PricingRun): Totals {
  // These totals hold the rows that the discount covers, so blocks are counted from them and not
  // from the product's whole quantity on the bill.
  const { totals, byProduct } = getDiscountScope(discount, run);
  return byProduct ? (byProduct.get(row.productId) ?? NOTHING) : totals;
}

/** The part of an amount for the whole scope that falls on one unit of the row. */
function shareOf(amount: number, row: InvoiceRow, discount: Discount, run: PricingRun): number {
  // Planned prices are used on both sides of the division, so the shares add up to the amount.
  // With 6 off a scope worth 30, a row of two units at 10 gets 6 * 10 / 30 = 2 off each unit, and
  // the third unit at 10 takes the remaining 2.
  const { money } = getDiscountScope(discount, run).totals;
  return money === 0 ? 0 : (amount * row.plannedPrice) / money;
}

function typedShareToPay(discount: Discount, row: InvoiceRow, run: PricingRun): number {
  // A value typed on the row goes before the one on the bill. The result is the share still to be
  // paid, so 100 takes nothing off and a typed 0 on the bill takes off everything.
  if (row.manualDiscounts?.includes(discount.discountId) && hasTypedValue(row)) return row.editableDiscountValue;
  const typed = run.invoice.editableDiscountValue;
  return run.invoice.manualDiscounts.includes(discount.discountId) && typed !== null && typed !== -1 ? typed : 100;
}

/**
 * Without the discount on the bill the amount is 0, which leaves the price as it was.
 */
function typedAmount(discount: Discount, run: PricingRun): number {
  return run.invoice.manualDiscounts.includes(discount.discountId) ? (run.invoice.editableDiscountValue ?? 0) : 0;
}

function calculateRowPriceByDiscountKind(discount: Discount, row: InvoiceRow, price: number, run: PricingRun): number {
  const value = discount.discountValue;
  switch (discount.discountKind) {
    case DiscountKind.PERCENT:
      // The value is what remains to be paid: 90 turns a price of 10 into 9.
      return round4((price * value) / 100);
    case DiscountKind.FROM_PRICE_CLASS:
      // A missing class price and one of 0 both leave the price as it was.
      return priceInClass(run.priceClasses, value, row.productId) || price;
    case DiscountKind.FIXED_AMOUNT_FROM_ROW_PRICE:
      return lessAmount(price, value);
    case DiscountKind.NEW_PRICE:
      return value;
    case DiscountKind.FIXED_AMOUNT_FROM_INVOICE:
      return lessAmount(price, shareOf(value, row, discount, run));
    case DiscountKind.PERCENT_UP_TO:
      return round4((price * typedShareToPay(discount, row, run)) / 100);
    case DiscountKind.NEW_MANUAL_PRICE:
      // A typed 0 falls back to the price before it.
      return row.manualDiscounts?.includes(discount.discountId) && hasTypedValue(row)
        ? row.editableDiscountValue || price
        : price;
    case DiscountKind.AMOUNT_UP_TO:
      return lessAmount(price, shareOf(typedAmount(discount, run), row, discount, run));
    default:
      return price;
  }
}

/** How many full blocks fit; 9.90 holds three of 3.30, whatever the binary numbers say. */
const blocksIn = (total: number, block: number): number => Math.floor(precisionRound(total / block, 6));

function calculateRowPriceByQuantityRule(discount: Discount, row: InvoiceRow, price: number, run: PricingRun): number {
  const { quantity } = countedTotals(discount, row, run);
  // Without divFlag the discount counts once, however far the threshold is exceeded.
  const block = discount.divFlag ? discount.disQuantity || 0 : 0;
  const blocks = block ? blocksIn(quantity, block) : 1;
  if (discount.discountKind === DiscountKind.FIXED_AMOUNT_FROM_INVOICE) {
    if (discount.discountType === DiscountType.BY_QUANTITY_OVER_PRODUCTS && !discount.divFlag) {
      // Shared by price and not by unit: with 5 off a scope worth 50, a price of 10 loses 1.
      const { money } = getDiscountScope(discount, run).totals;
      return money === 0 ? price : lessAmount(price, (price * discount.discountValue) / money);
    }
    // Each full block earns the amount once, spread evenly over the units. With 2 off per 3 and a
    // quantity of 7, two blocks give 4 / 7, about 0.57 off each unit.
    return quantity === 0 ? price : lessAmount(price, (discount.discountValue * blocks) / quantity);
  }
  if (!discount.divFlag) return calculateRowPriceByDiscountKind(discount, row, price, run);
  if (price <= 0 || quantity === 0) return price;
  // Units in full blocks get the reduced price and the rest pay in full; the row shows the
  // average. With blocks of 3, a quantity of 7 and 10 reduced to 9, that is (6 * 9 + 1 * 10) / 7,
  // about 9.14.
  const discounted = Math.min(quantity, blocks * (block || 1));
  const reduced = calculateRowPriceByDiscountKind(discount, row, price, run);
  return round4((discounted * reduced + (quantity - discounted) * price) / quantity);
}

function calculateRowPriceBySumRule(discount: Discount, row: InvoiceRow, price: number, run: PricingRun): number {
  const { money } = countedTotals(discount, row, run);
  const block = discount.divFlag ? discount.disSum || 0 : 0;
  const blocks = block ? blocksIn(money, block) : 1;
  if (discount.discountKind === DiscountKind.FIXED_AMOUNT_FROM_INVOICE) {
    return money === 0 ? price : lessAmount(price, (price * discount.discountValue * blocks) / money);
  }
  if (!discount.divFlag) return calculateRowPriceByDiscountKind(discount, row, price, run);
  if (price <= 0 || !block || money === 0) return price;
  // The money outside full blocks keeps its price. With blocks of 20, a total of 50 and 10 reduced
  // to 9, the rest is 10, so the price becomes (10 * 10 + 40 * 9) / 50 = 9.2.
  const rest = money - blocks * block;
  const reduced = calculateRowPriceByDiscountKind(discount, row, price, run);
  return round4((rest * price + (money - rest) * reduced) / money);
}

/** The unit price that one discount leaves of the price before it. */
function calculateRowPriceByDiscountType(discount: Discount, row: InvoiceRow, price: number, run: PricingRun): number {
  // Thresholds are not tested here: the scope has already left out rows that miss them, so callers
  // must pass discounts that cover the row.
  switch (discount.discountType) {
    case DiscountType.BY_TIME:
    case DiscountType.MANUAL:
      return calculateRowPriceByDiscountKind(discount, row, price, run);
    case DiscountType.BY_QUANTITY:
    case DiscountType.BY_QUANTITY_OVER_PRODUCTS:
      return calculateRowPriceByQuantityRule(discount, row, price, run);
    case DiscountType.BY_SUM:
    case DiscountType.BY_SUM_OVER_PRODUCTS:
      return calculateRowPriceBySumRule(discount, row, price, run);
    default:
      return price;
  }
}

/** New prices first, then percentages, then amounts; a kind that this till doesn't know is left out. */
const STEPS: readonly (readonly number[])[] = [
  [DiscountKind.FROM_PRICE_CLASS],
  [DiscountKind.NEW_PRICE, DiscountKind.NEW_MANUAL_PRICE],
  [DiscountKind.PERCENT_UP_TO],
  [DiscountKind.PERCENT],
  [DiscountKind.FIXED_AMOUNT_FROM_ROW_PRICE],
  [DiscountKind.AMOUNT_UP_TO],
  [DiscountKind.FIXED_AMOUNT_FROM_INVOICE],
];

const stepOf = ({ discountKind }: Discount): number => STEPS.findIndex((kinds) => kinds.includes(discountKind));

/**
 * The sort is stable, so discounts of the same step keep the order they came in. Filtering first
 * makes a new array, which leaves the caller's chain untouched.
 */
export const orderDiscountsByKind = (chain: readonly Discount[]): Discount[] =>
  chain.filter((discount) => stepOf(discount) >= 0).sort((a, b) => stepOf(a) - stepOf(b));

/** Takes a chain of discounts off one row, one after the other; the chain is ordered by kind. */
function takeOff(row: InvoiceRow, chain: readonly Discount[], run: PricingRun, entries?: RowDiscount[]) {
  let price = row.plannedPrice;
  let totalWin = 0;
  for (const discount of chain) {
    const left = calculateRowPriceByDiscountType(discount, row, price, run);
    // The gain covers the whole quantity and is negative on a returned row: -2 units going from 10
    // to 9 give -2.
    const discountWin = round4((price - left) * row.quantity);
    price = left;
    totalWin += discountWin;
    entries?.push({ discountId: discount.discountId, discountWin, discountCard: '', cardType: 0 });
  }
  return { totalWin, price };
}

/** What a chain gains, for choosing among many. */
export const calculateChainWin = (row: InvoiceRow, chain: readonly Discount[], run: PricingRun): number =>
  takeOff(row, chain, run).totalWin;

export function calculateRowDiscountsWin(row: InvoiceRow, chain: readonly Discount[], run: PricingRun): RowPricing {
  const discounts: RowDiscount[] = [];
  const { totalWin, price } = takeOff(row, chain, run, discounts);
  return { rowId: row.rowId, totalWin, discounts, rowDiscountPrice: price };
}
