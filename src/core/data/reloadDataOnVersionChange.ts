import { appVersion } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { checkWayToAllData, downloadAllData } from './downloadData';

/**
 * A new version of the till may read more of the back office's data than the old one kept, so all of it is loaded anew.
 * The old data are given up only once all has come: a till that starts without a network after an update, or is refused
 * a single list, goes on selling, and tries again at its next start.
 */
export const reloadDataOnVersionChange =
  (isLoggedIn: boolean): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { appVersion: oldVersion } = getState().localConfig;
    if (oldVersion === appVersion) return;
    void addPosLog(`App version changed from ${oldVersion} to ${appVersion}`);
    if (isLoggedIn) {
      try {
        await checkWayToAllData();
      } catch (error) {
        void addPosLog(`Data stay as they are, the back office doesn't answer: ${error}`);
        return;
      }
      void addPosLog('Reloading full data on app version change');
      if (!(await dispatch(downloadAllData(false)))) return;
    }
    dispatch({ type: 'SET_CONFIG', path: ['appVersion'], value: appVersion });
  };
