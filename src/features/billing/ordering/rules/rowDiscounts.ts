import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { RowDiscount } from '@/features/discounts/types';
import type { InvoiceRow } from '@/features/invoice/types';

/** The same discounts for another quantity. From nothing nobody can tell what one unit got: then they stay. */
function rescaleRowDiscounts(quantity: number, oldQuantity: number, discounts: readonly RowDiscount[]) {
  return discounts.map((discount): RowDiscount => {
    const { discountWin, discountWinPerUnit } = discount;
    if (!discountWinPerUnit && !oldQuantity) return discount;
    const perUnit = discountWinPerUnit || precisionRound(discountWin / oldQuantity, DISCOUNT_DECIMALS);
    const rescaled = { ...discount, discountWin: precisionRound(quantity * perUnit, DISCOUNT_DECIMALS) };
    // Of a row that is lowered to nothing the next one gets as much again.
    return quantity ? rescaled : { ...rescaled, discountWinPerUnit: perUnit };
  });
}

/** Some rows are priced for good: their discounts go along to their new quantity. The others are priced again anyway. */
export const discountsFor = (
  { discounts, quantity }: InvoiceRow,
  newQuantity: number,
): Pick<InvoiceRow, 'discounts'> =>
  discounts?.length ? { discounts: rescaleRowDiscounts(newQuantity, quantity, discounts) } : {};
