import dayjs from 'dayjs';
import { downloadData } from '@/core/data/downloadData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { getConfigCaseInsensitive } from '@/core/utils/config';

const DEFAULT_HOURS = 24;

function isDataOld({ config, dataSync, session }: RootState): boolean {
  const setting = getConfigCaseInsensitive(config.posConfig, 'autoRefreshData');
  if (!setting.booleanValue || session.dataFetching) return false;
  if (!dataSync.dataLoadTime) return true;
  return dayjs().diff(dataSync.dataLoadTime, 'hour') >= (setting.intValue || DEFAULT_HOURS);
}

/** Starts a download when the shop wants its data younger than they are; tells whether it did. */
export const autoReloadDataIfNecessary = (): ThunkAction<Promise<boolean>> => async (dispatch, getState) => {
  if (!isDataOld(getState())) return false;
  void dispatch(downloadData());
  return true;
};
