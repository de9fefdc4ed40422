/*
 * Loads the price classes offered in forms and stores them sorted by label. The dispatch waits for
 * the fetch, so a failure rejects to the caller and leaves the stored options untouched.
 */
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import { sortBy } from '@/core/utils/lists';
import type { SalePriceGroupOption } from '../types';

export const getSalePriceGroupsOptions = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const options = await fetchRecords(
    'SalePriceGroups/Simple',
    listOf<SalePriceGroupOption>({ value: 'number', label: 'string' }),
  );
  dispatch({
    type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_OPTIONS_SUCCESS',
    salePriceGroupOptions: sortBy(options, 'label'),
  });
};
