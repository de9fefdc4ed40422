import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';
import type { Reader } from './records';
import { fetchRecords } from './records';

/** Fetches what changed of one list since the version that the till holds, and hands it to the slice that keeps it. */
export const incrementalLoad =
  <T>(url: string, read: Reader<T>, arrived: (changes: T) => AnyAction) =>
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch(arrived(await fetchRecords(url, read, { maxRowVer })));
  };
