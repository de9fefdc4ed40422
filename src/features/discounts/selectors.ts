import type { RootState } from '@/core/store/state';
import type { Discount, PriceClasses, ProductDiscounts } from './types';

interface DiscountData {
  discounts: readonly Discount[];
  productDiscounts: ProductDiscounts;
  salePriceGroupsWithPrices: PriceClasses;
}

const NOTHING: DiscountData = { discounts: [], productDiscounts: {}, salePriceGroupsWithPrices: {} };

/** What prices are worked out from. */
export const selectDiscountData = (state: RootState): DiscountData =>
  (state as { discounts?: DiscountData }).discounts ?? NOTHING;
