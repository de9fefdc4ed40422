import { dataReload } from '@/core/data/dataReload';
import { downloadData } from '@/core/data/downloadData';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { checkLogFilesRequests } from '@/features/logs/operations/logFileRequests';

/** What a user can do at a till without anybody to log in as: it fetches what changed, and tells how that went. */
export const reloadData = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  void addPosLog('RELOADING DATA');
  void checkLogFilesRequests();
  // With the hub on it has heard of what changes by the minute.
  if (getState().config.socketOff) dispatch(dataReload());
  await dispatch(downloadData(true));
};
