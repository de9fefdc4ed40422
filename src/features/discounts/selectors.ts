import type { RootState } from '@/core/store/state';
import type { PointValues } from './rules/bonusPoints';
import type { DiscountsState } from './types';

/** What prices are worked out from. */
export const selectDiscountData = (state: RootState): DiscountsState => state.discounts;

export const selectPointValues = ({ products }: RootState): PointValues => ({
  attributes: products.productAttributes,
  promotions: products.bonusPointsPromotions,
});
