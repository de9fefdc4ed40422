import { fetchData } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import { sortBy } from '@/core/utils/lists';
import type { SalePriceGroupOption } from '../types';

export const getSalePriceGroupsOptions = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const options = (await fetchData<SalePriceGroupOption[] | null>('SalePriceGroups/Simple')) ?? [];
  dispatch({
    type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_OPTIONS_SUCCESS',
    salePriceGroupOptions: sortBy(options, 'label'),
  });
};
