import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';

export interface DataSyncState {
  /** The back office's row version that the till's data stand at; none and 0 both mean that everything is to be loaded. */
  maxRowVer: number | null;
  /** A download has come to a good end since the data were last cleared. */
  dataLoaded: boolean;
  dataLoadTime: string | null;
}

export interface LoadContext {
  /** Rows changed since then are enough; 0 asks for all. */
  version: number;
  isCallCentre: boolean;
}

/** Fetches one list and stores it as it arrives; its promise rejects when the request failed. */
export type DataLoader = (context: LoadContext) => ThunkAction<Promise<unknown>>;

export interface DataTables {
  /** The company's and the till's settings: what the other lists are read by. */
  configuration: readonly DataLoader[];
  /** Fetched only when all settings came. */
  data: readonly DataLoader[];
  /** New tokens before a full load by hand. */
  refreshTokens: () => ThunkAction<Promise<unknown>>;
  /** The back office may have moved. */
  getApiUrlByRegion: () => ThunkAction<Promise<unknown>>;
  /** What has to follow the new data, in order; one that fails keeps none of the others back. */
  afterDownload: readonly (() => ThunkAction<unknown>)[];
}

declare module '@/core/store/actions' {
  interface Actions {
    GET_MAX_ROW_VERSION: { rowVersion: number };
    'App/DATA_DOWNLOAD_REQUEST': object;
    /** `time` is the local one, with its offset. */
    'App/DATA_DOWNLOAD_SUCCESS': { time: string };
    'App/DATA_DOWNLOAD_FAIL': object;
    /** All data are about to be loaded anew: what that took away. The first to be held stays. */
    'App/HOLD_DATA': { heldData: Partial<RootState> };
    /** They didn't come. A slice that doesn't answer this gets its fields back as they were. */
    'App/PUT_BACK_DATA': { payload: Partial<RootState> };
    DATA_RELOAD: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    dataSync: DataSyncState;
  }
}
