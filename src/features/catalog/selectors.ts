import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { parseBarcodeMasks } from './rules/barcodeMasks';
import type { Product } from './types';

export const selectProduct = (state: RootState, productId: number): Product | undefined =>
  state.products.products[productId];

const MASK_SLOTS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9] as const;

/** As one text, by which a change of them is noticed; empty while masks are off. */
const getBarcodeMaskConfigKey = (state: RootState): string =>
  setting(state, 'enableBarcodeMask')
    ? MASK_SLOTS.map((slot) => setting(state, `enableBarcodeMask${slot}`)).join('\n')
    : '';

/** The masks by which scales' barcodes are read; parsed again only when their settings change. */
export const selectBarcodeMasks = createSelector(getBarcodeMaskConfigKey, parseBarcodeMasks);
