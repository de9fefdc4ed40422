import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { SpecialWish } from '@/features/invoice/types';

/** The ready-made wishes that changed since the version that the till holds. */
export const loadSpecialWhishes =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'SpecialWishes/LOAD_REQUEST' });
    try {
      const data = await fetchRecords('SpecialWishes', listOf<SpecialWish>({ rowId: 'number', name: 'string' }), {
        maxRowVer,
      });
      dispatch({ type: 'SpecialWishes/LOAD_SUCCESS', data });
    } catch (error) {
      dispatch({ type: 'SpecialWishes/LOAD_FAIL', error: 'err' });
      throw error;
    }
  };
