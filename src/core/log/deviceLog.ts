import { getDeviceInfo } from '@/core/platform/deviceInfo';
import { platformName } from '@/core/platform/platform';
import { hasStore, perStore, store } from '@/core/store/holder';
import { actionTime } from '@/core/utils/timeStamps';
import type { DeviceLogEntry } from '@/features/logs/types';
import { maskSecrets } from './maskSecrets';

/** An entry may be made at any moment, so the device is described once and its text kept; "{}" until then. */
const described = perStore((): { text: string } => {
  const device = { text: '{}' };
  getDeviceInfo()
    .then((info) => {
      device.text = JSON.stringify(maskSecrets(info));
    })
    .catch((error) => console.warn('The device is not described:', error));
  return device;
});

export const prepareDeviceLog = (): void => void described();

const compose = (
  type: DeviceLogEntry['type'],
  title: string,
  code: number | string,
  info: unknown,
  deviceInfo: string,
): DeviceLogEntry => ({
  type,
  title: maskSecrets(title),
  code,
  info: maskSecrets(info),
  deviceInfo,
  logTime: actionTime(),
});

const composeDeviceErrorLog = (title: string, code: number | string, info: unknown): DeviceLogEntry =>
  compose(0, title, code, info, described().text);

export const composeDeviceStatisticLog = (title: string, code: number | string, info: unknown): DeviceLogEntry =>
  compose(1, title, code, info, JSON.stringify({ OS: platformName }));

export const composeErrorReportLog = (title: string, code: number | string, info: unknown): DeviceLogEntry =>
  compose(2, title, code, info, described().text);

/** For core's own failures, such as a refused request. */
export function addDeviceErrorLog(title: string, code: number | string, info: unknown): void {
  if (hasStore()) store.dispatch({ type: 'DeviceLog/ADD_LOG', log: composeDeviceErrorLog(title, code, info) });
}
