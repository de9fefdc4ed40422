import { getApiBaseUrl } from '@/core/api/baseUrl';
import { fetchData } from '@/core/api/fetchData';
import { getTokenFromSession } from '@/core/api/tokens';
import { hostFileSystem } from '@/core/platform/files';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { bareFileName } from '@/core/utils/fileNames';
import { getQueryStringFromObject } from '@/core/utils/lists';
import { setAdData } from '../actions';
import type { AdData } from '../types';

declare module '@/core/services' {
  interface OptionalServices {
    /** The folder of the files that the guest's display shows. */
    assetFiles: () => {
      createAssetsDirectoryIfMissing: () => Promise<void>;
      getAssetPath: (fileName: string) => string;
      deleteAsset: (fileName: string) => Promise<void>;
    };
  }
}

interface MediaInfo {
  fileName?: string | null;
  relation?: AdData['relationId'] | null;
  type?: number | null;
}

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

/** Fetches the picture or film for the guest's display when there is a new one, and drops the one before it. */
export const loadAds =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const info = await fetchData<MediaInfo | null>('Media/Info', { maxRowVer });
    const fileName = bareFileName((info?.fileName ?? '').replace(/\s/g, ''));
    const files = service('assetFiles')?.();
    if (!files || !fileName || info?.type == null || !info.relation) return;
    await files.createAssetsDirectoryIfMissing();
    await download(maxRowVer, files.getAssetPath(fileName));
    const shown = getState().config.adData;
    if (shown && shown.fileName !== fileName) await files.deleteAsset(shown.fileName);
    dispatch(setAdData({ fileName, fileType: info.type, relationId: info.relation }));
  };
