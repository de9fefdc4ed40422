import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import type { DineMode } from '@/features/webOrders/types';

/** The ways to dine that this sale point offers. */
export const usableDineModes = createSelector(
  (state: RootState): readonly DineMode[] => state.webOrders.dineModes,
  (dineModes) => dineModes.filter(({ usableInCurrentSalePoint }) => usableInCurrentSalePoint),
);
