import { messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { isDesktopWindows } from '@/core/platform/platform';
import { service } from '@/core/services';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { sleep } from '@/core/utils/time';
import { getRelevantTrackUrl } from './tracks';
import type { UpdateTrackInfo } from './types';

/** A package that can't be installed isn't fetched again each time somebody logs out. */
const REST_AFTER_FAILURE = 60 * 60 * 1000;
const LOOK_AGAIN = 1000;

let failedAt = Number.NEGATIVE_INFINITY;

const fail =
  (error: string, what: string): ThunkAction =>
  (dispatch) => {
    failedAt = Date.now();
    dispatch({ type: 'AppUpdates/UPDATE_ERROR', error });
    showToaster('labels.appUpdate.updateError', { type: 'error' });
    void addPosErrorLog(`${what}: ${error}`);
  };

/** The host tells by events how far it is; those of an earlier look are over. */
const listen = (): ThunkAction => (dispatch) => {
  const updater = hostApi?.autoUpdater;
  updater?.removeAllListeners();
  updater?.onUpdateAvailable(({ version }) =>
    dispatch({ type: 'AppUpdates/UPDATE_AVAILABLE', latestVersion: version }),
  );
  updater?.onUpdateNotAvailable(() => dispatch({ type: 'AppUpdates/UPDATE_NOT_AVAILABLE' }));
  updater?.onUpdateDownloaded(({ version, releaseName }) =>
    dispatch({ type: 'AppUpdates/UPDATE_DOWNLOADED', latestVersion: version || releaseName || null }),
  );
  updater?.onUpdateError((error) => dispatch(fail(error, 'Windows auto-update error')));
};

/** Looks for a newer version where the back office says. `isAsked`: by somebody, who wants an answer now. */
export const checkForWindowsUpdate =
  (isAsked = false): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { offline, appUpdates } = getState();
    const { checking, updateAvailable, installOnNextStart } = appUpdates;
    if (!isDesktopWindows() || !offline.online || checking || updateAvailable || installOnNextStart) return;
    if (!isAsked && Date.now() - failedAt < REST_AFTER_FAILURE) return;
    dispatch({ type: 'AppUpdates/CHECK_REQUEST' });
    try {
      const updateTrackInfo = await fetchData<UpdateTrackInfo | null>('UpdateTrack');
      dispatch({ type: 'AppUpdates/SET_TRACK_INFO', updateTrackInfo });
      const feed = getRelevantTrackUrl(updateTrackInfo);
      if (!feed) {
        const error = 'No update track URL found';
        dispatch({ type: 'AppUpdates/UPDATE_ERROR', error });
        void addPosLog(error);
        return;
      }
      dispatch(listen());
      await hostApi?.autoUpdater.checkForUpdates(feed);
    } catch (error) {
      dispatch(fail(messageOf(error), 'Windows auto-update check failed'));
    }
  };

/** Whether money is on its way between the guest and the till: nothing may come between them. */
export const isMoneyMoving = (): boolean => service('isCardPaymentActive')();

/** Ends the till once everything is on the disk and no money is on its way, unless `isGivenUp` by then. */
export const windowsUpdateQuitAndInstall =
  (isGivenUp: () => boolean): ThunkAction<Promise<void>> =>
  async () => {
    do {
      while (isMoneyMoving() && !isGivenUp()) await sleep(LOOK_AGAIN);
      await saved();
      // A guest may have paid while the disk was busy.
    } while (isMoneyMoving() && !isGivenUp());
    if (isGivenUp()) return;
    void addPosLog('Windows auto-update: user chose quit and install');
    await hostApi?.autoUpdater.quitAndInstall();
  };

export const windowsUpdateInstallOnNextStart = (): ThunkAction => (dispatch) => {
  void addPosLog('Windows auto-update: user chose install on next start');
  dispatch({ type: 'AppUpdates/SET_INSTALL_ON_NEXT_START' });
};
