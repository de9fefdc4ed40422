/*
 * When advertisements are removed, notes their keys for a download that may be running, lets the
 * store act, and then deletes the file if the shown advertisement has gone. Other actions pass
 * straight through.
 */
import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import { onActions } from '@/core/store/middleware';
import { noteRemovedAds } from './operations/loadAds';

/** An advertisement that the back office has deleted goes from the disk too. */
export const advertisementMiddleware = onActions((action, next, { getState }) => {
  if (action.type !== 'Config/REMOVE_AD_DATA') return next(action);
  noteRemovedAds(action.keys);
  // Read before the action goes on, since afterwards the state no longer tells the file name.
  const shown = getState().config.adData;
  const result = next(action);
  if (shown && !getState().config.adData) {
    const files = service('assetFiles')?.();
    // Not awaited: the action's result doesn't wait for the disk, and a failed deletion is only
    // logged.
    files?.deleteAsset(shown.fileName).catch((error) => addPosLog(`The old advertisement stays on the disk: ${error}`));
  }
  return result;
});
