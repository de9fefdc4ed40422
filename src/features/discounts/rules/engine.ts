import { DiscountType } from '@/core/constants/enums';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount, RowPricing } from '../types';
import { calculateRowDiscountsWin, getDiscountScopeRows, orderDiscountsByKind } from './price';
import type { PricingData, PricingRun } from './run';
import { startRun } from './run';
import { isDiscountValidForInvoice } from './validity';

/** The discounts that each row may get, by row id, in the order of the discounts list. */
export function groupAndFilterDiscountsByInvoiceRows(run: PricingRun): Map<number, Discount[]> {
  const candidates = new Map<number, Discount[]>();
  for (const discount of run.discounts) {
    if (!isDiscountValidForInvoice(discount, run)) continue;
    for (const { rowId } of getDiscountScopeRows(discount, run)) {
      const held = candidates.get(rowId);
      if (held) held.push(discount);
      else candidates.set(rowId, [discount]);
    }
  }
  return candidates;
}

/** The one of two discounts of the same type that a combination keeps. */
export function getBetterDiscount(earlier: Discount, later: Discount): Discount {
  switch (earlier.discountType) {
    case DiscountType.BY_QUANTITY:
    case DiscountType.BY_QUANTITY_OVER_PRODUCTS:
      return (earlier.disQuantity ?? 0) >= (later.disQuantity ?? 0) ? earlier : later;
    case DiscountType.BY_SUM:
    case DiscountType.BY_SUM_OVER_PRODUCTS:
      return (earlier.disSum ?? 0) >= (later.disSum ?? 0) ? earlier : later;
    case DiscountType.BY_TIME:
      return (earlier.startTime ?? '') >= (later.startTime ?? '') ? earlier : later;
    default:
      return earlier;
  }
}

/** Manual discounts for the bill and for the row go together, though they are of one type. */
const standBeside = (a: Discount, b: Discount): boolean =>
  a.discountType === DiscountType.MANUAL && !!a.wholeInvoice !== !!b.wholeInvoice;

function joinGroup(companions: Discount[], discount: Discount): void {
  let replaced = false;
  for (const [at, companion] of companions.entries()) {
    if (companion.discountType !== discount.discountType || standBeside(companion, discount)) continue;
    companions[at] = getBetterDiscount(companion, discount);
    replaced = true;
  }
  if (!replaced) companions.push(discount);
}

/** What may be taken off a row: discounts that stand alone, and combinations, each opened by one of the others. */
interface Choices {
  alone: Discount[][];
  combinations: Discount[][];
}

function choicesOf(candidates: readonly Discount[]): Choices {
  const combinable = candidates.filter((discount) => discount.validWith);
  const combinations = combinable.map((opening, at) => {
    const companions: Discount[] = [];
    for (const discount of combinable.slice(at + 1)) {
      if (discount.discountType !== opening.discountType) joinGroup(companions, discount);
    }
    return orderDiscountsByKind([opening, ...companions]);
  });
  const alone = candidates
    .filter((discount) => !discount.validWith)
    .map((discount) => orderDiscountsByKind([discount]));
  return { alone, combinations };
}

/** What the guest gains; on a returned row the greater discount is the better one too: it gives less money back. */
const gainOf = (result: RowPricing, quantity: number): number =>
  precisionRound(result.totalWin * Math.sign(quantity), DISCOUNT_DECIMALS);

/** The first of the results with the greatest gain. */
export function getDiscountGroupWithBestWin(results: readonly RowPricing[], quantity = 1): RowPricing | null {
  let best: RowPricing | null = null;
  for (const result of results) {
    if (!best || gainOf(result, quantity) > gainOf(best, quantity)) best = result;
  }
  return best;
}

/** The best of a row's choices; a combination wins a tie against a discount that stands alone. */
function priceRow(row: InvoiceRow, { alone, combinations }: Choices, run: PricingRun): RowPricing | null {
  const tried = [...combinations, ...alone].map((chain) => calculateRowDiscountsWin(row, chain, run));
  return getDiscountGroupWithBestWin(tried, row.quantity);
}

/** Prices every row that some discount holds for; the others keep their planned price. */
export function applyDiscountsToRows(
  invoice: Invoice,
  invoiceRows: readonly InvoiceRow[],
  data: PricingData,
): RowPricing[] {
  if (data.discounts.length === 0) return [];
  const run = startRun(invoice, invoiceRows, data);
  const candidates = groupAndFilterDiscountsByInvoiceRows(run);
  // Most rows of a bill have the same candidates as others.
  const choices = new Map<string, Choices>();
  const results: RowPricing[] = [];
  for (const row of [...run.rows].sort((a, b) => a.rowId - b.rowId)) {
    const rowCandidates = candidates.get(row.rowId);
    if (!rowCandidates) continue;
    const key = rowCandidates.map((discount) => discount.discountId).join();
    const known = choices.get(key) ?? choicesOf(rowCandidates);
    choices.set(key, known);
    const best = priceRow(row, known, run);
    if (best) results.push(best);
  }
  return results;
}
