/*
 * Gathers what the platform tells about the device and queues it as the record of the program's
 * start, by way of `composeLog` and `addLog`.
 */
import { PosAction } from '@/core/constants/posActions';
import { getDeviceInfo } from '@/core/platform/deviceInfo';
import { deviceService } from '@/core/platform/deviceService';
import type { ThunkAction } from '@/core/store/thunk';
import { removeKeys } from '@/core/utils/lists';
import { addLog } from '../actions';
import type { LogFields } from '../rules/composeLog';
import { composeLog } from '../rules/composeLog';

const composeStartLog =
  (fields: LogFields): ThunkAction =>
  (dispatch) => {
    dispatch(addLog(composeLog(PosAction.startProgram, { ...fields, description: 'POS started' })));
  };

/** The audit trail of a day begins with the device that the till runs on. */
export const applicationStartLog = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // Both are asked at once. A platform without `mac`, or one whose answer fails, gives undefined
  // here; a failing `getDeviceInfo` rejects the thunk and no record is queued.
  const [device, mac] = await Promise.all([
    getDeviceInfo(),
    deviceService()
      .mac?.()
      .catch(() => undefined),
  ]);
  const deviceInfo = { ...removeKeys(device, ['appVersion', 'osName']), deviceId: device.uniqueId };
  // Without an address the key `mac` is absent, not empty.
  dispatch(composeStartLog({ deviceInfo: mac ? { ...deviceInfo, mac } : deviceInfo }));
};
