import { DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount } from '../types';

/**
 * What the client of a bill gets, as its rows show it: the discounts that nobody has given by hand or by a code. They were
 * priced by a till that knew the client, so what was changed here since says nothing of that.
 */
export function shownDiscounts(
  invoice: Invoice,
  rows: readonly InvoiceRow[],
  discounts: readonly Discount[],
): Discount[] {
  const there = rows.flatMap((row) => (row.own.synced ? (row.own.before ?? row) : []));
  // What was split off here has no other rows than new ones.
  const shown = there.length > 0 ? there : rows;
  const heads = [invoice, invoice.own.before];
  const given = new Set([
    ...[...heads, ...shown].flatMap((record) => record?.manualDiscounts ?? []),
    ...heads.flatMap((head) => head?.discountCodeUsages ?? []).map(({ discountId }) => discountId),
  ]);
  const taken = new Set(shown.flatMap((row) => row.discounts ?? []).map(({ discountId }) => discountId));
  return discounts.filter(({ discountId, discountType, discountUseType }) => {
    const isOfClient = discountType === DiscountType.MANUAL && discountUseType !== DiscountUseType.BONUS;
    return isOfClient && taken.has(discountId) && !given.has(discountId);
  });
}
