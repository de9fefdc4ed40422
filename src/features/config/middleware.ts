import { service } from '@/core/services';
import { onActions } from '@/core/store/middleware';

/** An advertisement that the back office has deleted goes from the disk too. */
export const advertisementMiddleware = onActions((action, next, { getState }) => {
  if (action.type !== 'Config/REMOVE_AD_DATA') return next(action);
  const shown = getState().config.adData;
  const result = next(action);
  if (shown && !getState().config.adData) void service('assetFiles')?.().deleteAsset(shown.fileName);
  return result;
});
