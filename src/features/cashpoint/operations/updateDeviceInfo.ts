/*
 * Sends a description of this device to the back office, as JSON text inside the request body. A
 * failure is caught and logged, so callers can't tell it from success.
 */
import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { getDeviceInfo } from '@/core/platform/deviceInfo';
import type { ThunkAction } from '@/core/store/thunk';

export const updateDeviceInfo = (): ThunkAction<Promise<void>> => async () => {
  try {
    const deviceInfo = JSON.stringify(await getDeviceInfo());
    await communicate({ url: 'Cashpoint/DeviceInfo', method: 'put', data: { deviceInfo }, isStatusEnough: true });
    void addPosLog('Device info updated');
  } catch (error) {
    void addPosLog(`Failed to update device info: ${messageOf(error)}`);
  }
};
