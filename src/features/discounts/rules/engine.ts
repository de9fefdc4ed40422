import { DiscountType } from '@/core/constants/enums';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount, RowPricing } from '../types';
import { calculateChainWin, calculateRowDiscountsWin, orderDiscountsByKind } from './price';
import type { PricingData, PricingRun } from './run';
import { startRun } from './run';
import { getDiscountScope } from './scope';
import { isDiscountValidForInvoice } from './validity';

/** The discounts that each row may get, by row id, in the order of the discounts list. */
function groupAndFilterDiscountsByInvoiceRows(run: PricingRun): Map<number, Discount[]> {
  const candidates = new Map<number, Discount[]>();
  for (const discount of run.discounts) {
    if (!isDiscountValidForInvoice(discount, run)) continue;
    for (const { rowId } of getDiscountScope(discount, run).rows) {
      const held = candidates.get(rowId);
      if (held) held.push(discount);
      else candidates.set(rowId, [discount]);
    }
  }
  return candidates;
}

/** The one of two discounts of the same type that a combination keeps. */
function getBetterDiscount(earlier: Discount, later: Discount): Discount {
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

/**
 * What may be taken off a row: combinations, each opened by one of the discounts that go with others, and then those that
 * stand alone. In a tie the earlier chain wins.
 */
function getChains(candidates: readonly Discount[]): Discount[][] {
  const combinable = candidates.filter((discount) => discount.validWith);
  const combinations = combinable.map((opening, at) => {
    const companions: Discount[] = [];
    for (const discount of combinable.slice(at + 1)) {
      if (discount.discountType !== opening.discountType) joinGroup(companions, discount);
    }
    return [opening, ...companions];
  });
  const alone = candidates.filter((discount) => !discount.validWith).map((discount) => [discount]);
  return [...combinations, ...alone].map(orderDiscountsByKind);
}

/**
 * The first chain by which the guest gains most. On a returned row the greater discount is the better one too: it gives
 * less money back.
 */
function getDiscountGroupWithBestWin<G>(groups: readonly G[], winOf: (group: G) => number, quantity = 1) {
  let best: G | null = null;
  let bestGain = Number.NEGATIVE_INFINITY;
  for (const group of groups) {
    const gain = precisionRound(winOf(group) * Math.sign(quantity), DISCOUNT_DECIMALS);
    if (gain <= bestGain) continue;
    best = group;
    bestGain = gain;
  }
  return best;
}

/** All that a row's price depends on, beside its candidates. */
const signatureOf = ({
  productId,
  plannedPrice,
  quantity,
  editableDiscountValue,
  manualDiscounts,
}: InvoiceRow): string => `${productId} ${plannedPrice} ${quantity} ${editableDiscountValue} ${manualDiscounts ?? ''}`;

/** On a long bill most rows have the same candidates as others, and many are the same dish once more. */
function createRowPricer(run: PricingRun): (row: InvoiceRow, candidates: readonly Discount[]) => RowPricing | null {
  const chains = new Map<string, Discount[][]>();
  const priced = new Map<string, RowPricing | null>();
  return (row, candidates) => {
    const ids = candidates.map((discount) => discount.discountId).join();
    const signature = `${ids} ${signatureOf(row)}`;
    const known = priced.get(signature);
    if (known) return { ...known, rowId: row.rowId };
    const groups = chains.get(ids) ?? getChains(candidates);
    chains.set(ids, groups);
    const best = getDiscountGroupWithBestWin(groups, (group) => calculateChainWin(row, group, run), row.quantity);
    const result = best && calculateRowDiscountsWin(row, best, run);
    priced.set(signature, result);
    return result;
  };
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
  const priceRow = createRowPricer(run);
  return [...invoiceRows]
    .sort((a, b) => a.rowId - b.rowId)
    .flatMap((row) => priceRow(row, candidates.get(row.rowId) ?? []) ?? []);
}
