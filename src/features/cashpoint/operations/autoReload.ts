import dayjs from 'dayjs';
import { downloadData } from '@/core/data/downloadData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';

function isDataOld(state: RootState): boolean {
  const { dataSync, session } = state;
  const { isOn, hours } = setting(state, 'autoRefreshData');
  if (!isOn || session.dataFetching) return false;
  if (!dataSync.dataLoadTime) return true;
  return dayjs().diff(dataSync.dataLoadTime, 'hour') >= hours;
}

/** Starts a download when the shop wants its data younger than they are; tells whether it did. */
export const autoReloadDataIfNecessary = (): ThunkAction<Promise<boolean>> => async (dispatch, getState) => {
  if (!isDataOld(getState())) return false;
  void dispatch(downloadData());
  return true;
};
