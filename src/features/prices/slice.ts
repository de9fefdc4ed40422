/*
 * Stores the sale price group options. A reload that brings an equal list returns the old state
 * object, so subscribers see no change.
 */
import { dequal } from 'dequal/lite';
import { createReducer } from '@/core/store/reducer';
import type { SalePriceGroupsState } from './types';

export const salePriceGroupsReducer = createReducer<SalePriceGroupsState>(
  { salePriceGroupsOptions: [] },
  {
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_OPTIONS_SUCCESS': (state, { salePriceGroupOptions }) =>
      dequal(state.salePriceGroupsOptions, salePriceGroupOptions)
        ? state
        : { salePriceGroupsOptions: salePriceGroupOptions },
  },
);
