import { fetchData } from '@/core/api/fetchData';
import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';

/** Fetches what changed of one list since the version that the till holds, and hands it to the slice that keeps it. */
export const incrementalLoad =
  <T>(url: string, nothing: T, arrived: (changes: T) => AnyAction) =>
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch(arrived((await fetchData<T | null>(url, { maxRowVer })) ?? nothing));
  };
