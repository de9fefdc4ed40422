/*
 * Keeps the barcodes in step with the catalogue, through loads and deletions; a full reload or a
 * wipe of the products empties them.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import { withBarcodes, withoutBarcodes } from './rules/barcodeShelves';
import type { BarcodesState } from './stateTypes';

const initial: BarcodesState = { list: {} };

export const barcodesReducer = createReducer<BarcodesState>(initial, {
  LOAD_BARCODES_SUCCESS: (state, { data }) => withFields(state, { list: withBarcodes(state.list, data) }),
  'DELETE/Barcodes': (state, { keys }) => {
    // Keys are loosely typed, hence the cast. Without keys, no codes are removed.
    const codes = (keys ?? []).map((key) => (key as { uniqueText: string }).uniqueText);
    return withFields(state, { list: withoutBarcodes(state.list, codes) });
  },
  RELOAD_FULL_DATA: () => initial,
  WIPE_products: () => initial,
});
