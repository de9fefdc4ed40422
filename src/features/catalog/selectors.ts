import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { getBarcodeMaskConfigKey, parseBarcodeMasks } from './rules/barcodeMasks';
import type { Product } from './types';

export const selectProduct = (state: RootState, productId: number): Product | undefined =>
  state.products.products[productId];

/** The masks by which scales' barcodes are read; parsed again only when their settings change. */
export const selectBarcodeMasks = createSelector(
  (state: RootState) => getBarcodeMaskConfigKey(state.config.posConfigV2),
  parseBarcodeMasks,
);
