import { appVersion } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { downloadData } from './downloadData';

/**
 * A new version of the till may read more of the back office's data than the old one kept, so all of it is loaded anew.
 * It is laid over the old data, as people want to sell by then, however long a list takes. What has changed is loaded
 * first: a load of everything doesn't tell who has left. A till that doesn't get all tries again at its next start.
 */
export const reloadDataOnVersionChange =
  (isLoggedIn: boolean): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { appVersion: oldVersion } = getState().localConfig;
    if (oldVersion === appVersion) return;
    void addPosLog(`App version changed from ${oldVersion} to ${appVersion}`);
    if (isLoggedIn) {
      void addPosLog('Reloading full data on app version change');
      if (!(await dispatch(downloadData())) || !(await dispatch(downloadData(false, 0)))) return;
    }
    dispatch({ type: 'SET_CONFIG', path: ['appVersion'], value: appVersion });
  };
