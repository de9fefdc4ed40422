/*
 * Fetches the statistics questions and returns them to the caller; the actions tell the store only
 * how the load stands. Here loadPosConfigV2 awaits it and puts the questions into its own success
 * action.
 */
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { StatisticsConfigEntry } from '@/features/statistics/types';

export const LOAD_STATISTICS_CONFIG_REQUEST = 'LOAD_STATISTICS_CONFIG_REQUEST';
export const LOAD_STATISTICS_CONFIG_SUCCESS = 'LOAD_STATISTICS_CONFIG_SUCCESS';
export const LOAD_STATISTICS_CONFIG_FAIL = 'LOAD_STATISTICS_CONFIG_FAIL';

/** Part of the POS settings: whoever loads those keeps the questions with them, or fails with this. */
export const loadStatisticsConfig = (): ThunkAction<Promise<StatisticsConfigEntry[]>> => async (dispatch) => {
  dispatch({ type: LOAD_STATISTICS_CONFIG_REQUEST });
  try {
    const questions = listOf<StatisticsConfigEntry>({ statisticsName: 'string', statisticValues: 'list' });
    const entries = await fetchRecords('Config/Statistics', questions);
    dispatch({ type: LOAD_STATISTICS_CONFIG_SUCCESS });
    return entries;
  } catch (error) {
    dispatch({ type: LOAD_STATISTICS_CONFIG_FAIL, error: 'error' });
    // Thrown again so that loadPosConfigV2 stops too. Swallowed, the error would let it store
    // settings with undefined in place of the questions.
    throw error;
  }
};
