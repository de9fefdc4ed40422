import dayjs from 'dayjs';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { communicate } from '@/core/api/communicate';
import { isAlive } from '@/core/api/isAlive';
import { CALL_CENTRE_POS_TYPE } from '@/core/constants/codes';
import { envConfig } from '@/core/constants/environment';
import { closeSocket } from '@/core/hub/socket';
import { addPosLog } from '@/core/log/appLogger';
import type { Dispatch } from '@/core/store/actions';
import { takenAway } from '@/core/store/heldData';
import { perStore, store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { latest } from '@/core/utils/latest';
import { getQueryStringFromObject } from '@/core/utils/lists';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import type { DeletedDataEntry } from './deletedData';
import { deleteActionsOf } from './deletedData';
import type { DataLoader, DataTables, LoadContext } from './types';

const ANSWER_TIMEOUT = 30_000;
/** Long enough for the largest catalogue; a request that hangs for good must not keep the next download away. */
const LOADER_TIMEOUT = 300_000;

let tables: DataTables | null = null;

/** What there is to load depends on the features of this till; whoever knows them all says it here. */
export function setDataTables(given: DataTables): void {
  tables = given;
}

const downloads = perStore(latest);

async function getMaxRowVersion(): Promise<number> {
  const answer = await communicate<number>({ url: 'MaxRowVer', options: { timeout: ANSWER_TIMEOUT } });
  const rowVersion = answer.data.data;
  if (!Number.isFinite(rowVersion)) throw new Error('The answer brought no row version');
  return rowVersion;
}

async function applyDeletions(version: number, dispatch: Dispatch): Promise<void> {
  const answer = await communicate<DeletedDataEntry[]>({
    url: 'DeletedData',
    getParams: getQueryStringFromObject({ maxRowVer: version }),
    options: { timeout: ANSWER_TIMEOUT },
  });
  for (const action of deleteActionsOf(answer.data.data)) dispatch(action);
}

/** Waits for every one, so that a single failure doesn't cut the others short: what arrives is stored. */
async function settleLoadBatch(
  loaders: readonly DataLoader[],
  context: LoadContext,
  manual: boolean,
  dispatch: Dispatch,
): Promise<void> {
  const run = async (load: DataLoader) => new PromiseTimeout(dispatch(load(context)), LOADER_TIMEOUT).promise;
  const settled = await Promise.allSettled(loaders.map(run));
  const failures = settled.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
  if (failures.length === 0) return;
  console.warn(`${failures.length} REQUESTS FAILED`, failures);
  if (!manual) void addPosLog(`POS automatic data refresh failed with ${failures.length} requests`);
  throw new Error(`${failures.length} REQUESTS FAILED`);
}

async function follow(steps: DataTables['afterDownload'], dispatch: Dispatch): Promise<void> {
  for (const step of steps) {
    try {
      await dispatch(step());
    } catch (error) {
      void addPosLog(`A step after the data download failed: ${error}`);
    }
  }
}

/** After a failed load of all data the till goes on with those that it had, and asks for what has changed since. */
const putBackHeldData = (): ThunkAction => (dispatch, getState) => {
  const { heldData } = getState().session;
  if (!heldData) return;
  const address = getApiBaseUrl();
  dispatch({ type: 'App/PUT_BACK_DATA', payload: heldData });
  // A company's own back office may have come back with them.
  if (getApiBaseUrl() !== address && !getState().config.socketOff) dispatch(closeSocket());
};

/**
 * Brings the till's copy of the back office's data up to date, from the version it holds. The promise always resolves,
 * to whether all came; a download by hand tells the user how it ended.
 */
export const downloadData =
  (manual = false, version?: number | null, callCentre?: boolean): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    if (!tables) return false;
    const { configuration, data, refreshTokens, getApiUrlByRegion, afterDownload } = tables;
    const isLatest = downloads()();
    const { dataSync, cashpoint } = getState();
    const context: LoadContext = {
      version: version ?? dataSync.maxRowVer ?? 0,
      isCallCentre: callCentre ?? cashpoint.assigned?.posType === CALL_CENTRE_POS_TYPE,
    };
    dispatch({ type: 'App/DATA_DOWNLOAD_REQUEST' });
    try {
      if (manual && context.version === 0) await dispatch(refreshTokens());
      await dispatch(getApiUrlByRegion());
      const rowVersion = await getMaxRowVersion();
      if (dataSync.maxRowVer) await applyDeletions(dataSync.maxRowVer, dispatch);
      await settleLoadBatch(configuration, context, manual, dispatch);
      await settleLoadBatch(data, context, manual, dispatch);

      if (manual) showToaster('labels.settings.reloadDataSuccess', { type: 'success' });
      else void addPosLog('POS automatic data refresh was successful!');
      // A later download may have begun by emptying the lists: only its own end can say that they are whole again.
      if (!isLatest()) return false;
      dispatch({ type: 'App/DATA_DOWNLOAD_SUCCESS', time: dayjs().format() });
      dispatch({ type: 'GET_MAX_ROW_VERSION', rowVersion });
      await follow(afterDownload, dispatch);
      return true;
    } catch (error) {
      console.warn('Data download failed', error);
      if (manual) showToaster('labels.settings.reloadDataFail', { type: 'error' });
      if (isLatest()) {
        dispatch(putBackHeldData());
        dispatch({ type: 'App/DATA_DOWNLOAD_FAIL' });
      }
      return false;
    }
  };

/**
 * Rejects unless all data can be loaded anew. Ask it before the held ones are given up: with an empty catalogue nobody
 * can sell.
 */
async function checkWayToAllData(): Promise<void> {
  await getMaxRowVersion();
  // A company's own address is given up with the data, so the load begins at the built-in one.
  if (store.getState().config.customApi && !(await isAlive(envConfig.API))) {
    throw new Error(`No answer from ${envConfig.API}`);
  }
}

/**
 * Loads everything anew. What the till had is held until all has come, and so long the till counts as offline. `clear` is
 * called just before, to send away whoever works here.
 */
export const resetAndLoadFullData =
  (clear = (): void => {}): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch({ type: 'App/DATA_DOWNLOAD_REQUEST' });
    try {
      await checkWayToAllData();
    } catch (error) {
      void addPosLog(`Data stay as they are, the back office doesn't answer: ${error}`);
      showToaster('labels.settings.reloadDataFail', { type: 'error' });
      dispatch({ type: 'App/DATA_DOWNLOAD_FAIL' });
      return;
    }
    clear();
    dispatch(closeSocket());
    const before = getState();
    dispatch({ type: 'RELOAD_FULL_DATA' });
    dispatch({ type: 'App/HOLD_DATA', heldData: takenAway(before, getState()) });
    await dispatch(downloadData(true, 0));
  };
