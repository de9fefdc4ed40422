import { withEndSlash } from '@/core/api/baseUrl';
import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { isAlive } from '@/core/api/isAlive';
import { envConfig } from '@/core/constants/environment';
import { closeSocket } from '@/core/hub/socket';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';

const REGION_TIMEOUT = 10_000;

/** Closing the hub makes the till find it again at the new address. */
const moveTo =
  (api: string | null): ThunkAction =>
  (dispatch, getState) => {
    dispatch({ type: 'SET_REGION_API', api });
    if (!getState().config.socketOff) dispatch(closeSocket());
  };

/** Asks the built-in back office which one this company works with. The promise always resolves. */
export const getApiUrlByRegion = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { customApi } = getState().config;
  if (customApi) {
    void addPosLog(`Custom API is set: ${customApi}. Not changing API to region based.`);
    return;
  }
  try {
    const call = { url: 'Api', api: envConfig.API, options: { timeout: REGION_TIMEOUT } };
    const { data: region } = (await communicate<string | null>(call)).data;
    if (!region) {
      void addPosLog('No Region API URL provided, removing region based API');
      dispatch(moveTo(null));
      return;
    }
    const address = withEndSlash(region);
    if (await isAlive(address)) {
      void addPosLog(`Region API URL is set to: ${address}`);
      dispatch(moveTo(address));
    } else {
      void addPosLog(`Invalid Region API URL provided, not switching APIs: ${address}`);
    }
  } catch (error) {
    console.warn('The region of this till is not known:', messageOf(error));
  }
};
