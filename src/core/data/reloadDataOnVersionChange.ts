import { appVersion } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { checkWayToAllData, downloadData } from './downloadData';

/**
 * A new version of the till may read more of the back office's data than the old one kept, so all of it is loaded anew.
 * The old data are given up only once the back office has answered: a till that starts without a network after an
 * update goes on selling, and tries again at its next start.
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
    }
    dispatch({ type: 'SET_CONFIG', path: ['appVersion'], value: appVersion });
    if (!isLoggedIn) return;
    void addPosLog('Reloading full data on app version change');
    dispatch({ type: 'RELOAD_FULL_DATA' });
    await dispatch(downloadData(false, 0));
  };
