import { messageOf } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import { fetchRecords, listOf } from '@/core/data/records';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { INTEGRATORS } from '../rules/deliveryPlatforms';
import { selectIsWebSaleAvailable } from '../selectors';
import type { DeliveryIntegration, UrbanPiperChannelStatus } from '../types';

const STATUS = 'SalePoints/IntegratorStatus';
const CHANNELS = 'UrbanPiper/StoreStatuses';

/** The platforms that this shop works with. */
export const getOrdersDeliveryIntegrations = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const payload = await fetchRecords(
    'Config/Integrations',
    listOf<DeliveryIntegration>({ deliveryPlatform: 'number' }),
  );
  dispatch({ type: 'LOAD_DELIVERY_INTEGRATIONS_SUCCESS', payload });
};

/** The platform's switch rests while `ask` finds out or changes whether it takes orders. */
const whileBusy =
  (deliveryPlatformId: number, ask: () => Promise<boolean>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_REQUEST', deliveryPlatformId });
    try {
      const isOnline = await ask();
      dispatch({ type: 'WebOrders/SOCKET_UPDATE_DELIVERY_INTERFACE_STATUS', deliveryPlatformId, isOnline });
    } catch (error) {
      dispatch({ type: 'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_FAIL', deliveryPlatformId });
      throw error;
    }
  };

const isOpen = async (platform: number): Promise<boolean> =>
  !!(await fetchData<{ active: boolean }>(STATUS, { Integrator: INTEGRATORS.get(platform) })).active;

export const getDeliveryIntegratorPlatformStatuses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const reads = [...INTEGRATORS.keys()].map((platform) =>
    dispatch(whileBusy(platform, () => withTimeLimit(ANSWER_TIME_LIMIT, () => isOpen(platform)))),
  );
  await Promise.all(reads);
};

/** Opens or closes the shop on a platform that has a switch here. */
export const updatePlatformStatus = (platform: number, active: boolean): ThunkAction<Promise<void>> =>
  whileBusy(platform, async () => {
    const body = { integrator: INTEGRATORS.get(platform), active, statusValidUntil: null };
    await sendOrLookUp(
      (signal) => sendWrite('put', STATUS, body, { signal }),
      async () => (await isOpen(platform)) === active,
    );
    return active;
  });

export const loadUrbanPiperStoreStatuses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const read = listOf<UrbanPiperChannelStatus>({ aggregator: 'string' });
  const payload = await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchRecords(CHANNELS, read));
  dispatch({ type: 'WebOrders/LOAD_URBANPIPER_STORE_STATUSES', payload });
};

/** The channels show their new state when they have taken it: the hub tells. */
export const updateUrbanPiperStoreStatuses = (channels: readonly UrbanPiperChannelStatus[]): Promise<boolean> =>
  withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendWrite('put', CHANNELS, channels, { signal }));

/** Nobody waits for a platform: one that is down would hold up what the till sells. */
const inBackground =
  (read: () => ThunkAction<Promise<void>>) => (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
    if (!selectIsWebSaleAvailable(getState())) return;
    dispatch(read()).catch((error) => void addPosErrorLog(`Delivery platforms not read: ${messageOf(error)}`));
  };

export const startPlatformReads = inBackground(getDeliveryIntegratorPlatformStatuses);
export const startChannelRead = inBackground(loadUrbanPiperStoreStatuses);
