import type { Handlers } from '@/core/store/reducer';
import { withFields } from '@/core/store/reducer';
import { mergeUpdatedObject, objectFromList, removeKeys } from '@/core/utils/lists';
import type { ProductsState } from '../stateTypes';
import type {} from './types';

/** What the products' slice does with the quantities that may still be sold. */
export const quantityLimitCases: Handlers<ProductsState> = {
  'Products/LOAD_QUANTITY_LIMITS_REQUEST': (state) => withFields(state, { quantityLimitsLoading: true }),
  'Products/LOAD_QUANTITY_LIMITS_SUCCESS': (state, { payload }) =>
    withFields(state, { quantityLimits: objectFromList(payload, 'productId'), quantityLimitsLoading: false }),
  'Products/LOAD_QUANTITY_LIMITS_FAIL': (state) => withFields(state, { quantityLimitsLoading: false }),
  'Products/UPSERT_QUANTITY_LIMITS': (state, { payload }) =>
    withFields(state, {
      quantityLimits: mergeUpdatedObject(objectFromList(payload, 'productId'), state.quantityLimits),
    }),
  'Products/DELETE_QUANTITY_LIMITS': (state, { productIds }) =>
    withFields(state, { quantityLimits: removeKeys(state.quantityLimits, productIds) }),
};
