import type { RootState } from '@/core/store/state';
import type { DiscountsState } from './types';

/** What prices are worked out from. */
export const selectDiscountData = (state: RootState): DiscountsState => state.discounts;
