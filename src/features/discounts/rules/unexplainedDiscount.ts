import { DiscountType } from '@/core/constants/enums';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount } from '../types';

/** The discount for the whole bill that nobody has given by hand or by a code: it must be that of its company. */
export function unexplainedDiscount(
  { manualDiscounts, discountCodeUsages = [] }: Pick<Invoice, 'manualDiscounts' | 'discountCodeUsages'>,
  rows: readonly Pick<InvoiceRow, 'discounts'>[],
  discounts: readonly Discount[],
): number | null {
  const explained = new Set([...manualDiscounts, ...discountCodeUsages.map(({ discountId }) => discountId)]);
  const ofWholeBill = new Set(
    discounts.flatMap(({ discountId, discountType, wholeInvoice }) =>
      discountType === DiscountType.MANUAL && wholeInvoice && !explained.has(discountId) ? [discountId] : [],
    ),
  );
  const taken = rows.flatMap((row) => row.discounts ?? []).find(({ discountId }) => ofWholeBill.has(discountId));
  return taken?.discountId ?? null;
}
