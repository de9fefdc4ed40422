import { getApiBaseUrl } from '@/core/api/baseUrl';
import { fetchData } from '@/core/api/fetchData';
import { getTokenFromSession } from '@/core/api/tokens';
import { addPosLog } from '@/core/log/appLogger';
import { hostFileSystem } from '@/core/platform/files';
import type { OptionalServices } from '@/core/services';
import { service } from '@/core/services';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { bareFileName } from '@/core/utils/fileNames';
import { getQueryStringFromObject } from '@/core/utils/lists';
import { setAdData } from '../actions';
import { isAdGone } from '../rules/advertisement';
import type { AdData } from '../types';

declare module '@/core/services' {
  interface OptionalServices {
    /** The folder of the files that the guest's display shows. */
    assetFiles: () => {
      createAssetsDirectoryIfMissing: () => Promise<void>;
      getAssetPath: (fileName: string) => string;
      deleteAsset: (fileName: string) => Promise<void>;
      getAllAssets: () => Promise<readonly { name: string }[]>;
    };
  }
}

interface MediaInfo {
  fileName?: string | null;
  relation?: AdData['relationId'] | null;
  type?: number | null;
}

interface AdLoad {
  isRunning: boolean;
  /** The row version of a load that came meanwhile. */
  next: number | null;
  /** What the back office has taken away meanwhile. */
  removed: unknown[];
}

const adLoad = perStore((): AdLoad => ({ isRunning: false, next: null, removed: [] }));

/** An advertisement on its way here isn't wanted any more. */
export const noteRemovedAds = (keys: readonly unknown[] | null | undefined): void =>
  void adLoad().removed.push(...(keys ?? []));

async function download(maxRowVer: number, toFile: string): Promise<void> {
  const token = await getTokenFromSession();
  if (!token) throw new Error('Unable to download ad file, token is missing');
  const { statusCode } = await hostFileSystem.downloadFile({
    fromUrl: `${getApiBaseUrl()}Media${getQueryStringFromObject({ maxRowVer })}`,
    toFile,
    headers: { Authorization: `Bearer ${token}` },
  }).promise;
  if (statusCode !== 200) throw new Error(`File download failed. StatusCode=${statusCode}`);
}

async function fetchAd(files: ReturnType<OptionalServices['assetFiles']>, since: number): Promise<AdData | null> {
  const info = await fetchData<MediaInfo | null>('Media/Info', { maxRowVer: since });
  const fileName = bareFileName((info?.fileName ?? '').replace(/\s/g, ''));
  if (!fileName || info?.type == null || !info.relation) return null;
  await files.createAssetsDirectoryIfMissing();
  await download(since, files.getAssetPath(fileName));
  return { fileName, fileType: info.type, relationId: info.relation, fetchedAt: Date.now() };
}

const loadAwaited =
  (files: ReturnType<OptionalServices['assetFiles']>): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const awaited = getState().config.adAwaited;
    if (!awaited) return;
    const ad = await fetchAd(files, awaited.since);
    // A log-out or a full reload has ended the waiting: another record is another company's, or asks from the start.
    const isWanted = getState().config.adAwaited === awaited && !isAdGone(ad, adLoad().removed);
    if (ad && isWanted) dispatch(setAdData(ad));
    if (getState().config.adAwaited === awaited) dispatch({ type: 'Config/STOP_AWAITING_AD' });
    if (!ad) return;
    const shown = getState().config.adData?.fileName;
    for (const { name } of await files.getAllAssets()) if (name !== shown) await files.deleteAsset(name);
  };

/**
 * Fetches the picture or film for the guest's display when there is a new one, and drops what was there before. It never
 * rejects: what failed is asked for again, from the same row version, by the next load.
 */
export const loadAds =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const files = service('assetFiles')?.();
    if (!files) return;
    const load = adLoad();
    if (load.isRunning) {
      load.next = Math.min(load.next ?? maxRowVer, maxRowVer);
      return;
    }
    Object.assign(load, { isRunning: true, next: null, removed: [] });
    dispatch({ type: 'Config/AWAIT_AD', since: maxRowVer });
    await dispatch(loadAwaited(files)).catch((error) => addPosLog(`The advertisement didn't arrive: ${error}`));
    load.isRunning = false;
    if (load.next !== null) await dispatch(loadAds(load.next));
  };
