import { DevicePort } from '@/core/constants/enums';
import { getTitleKey } from '@/features/devices/rules/titles';
import { translate } from '@/translations/translate';
import type { PrintTarget } from '../types';

/** As the user knows the printer. */
export const printerName = ({ alias, deviceId }: PrintTarget): string => alias || translate(getTitleKey(deviceId));

/** For the log. What tells a device from others can hold a key to it; of a driver it is the printer's name. */
export const loggedDevice = ({ deviceInfo, ...device }: PrintTarget): PrintTarget =>
  device.port === DevicePort.DRV ? { ...device, deviceInfo } : device;

export const describeDevice = (device: PrintTarget): string => JSON.stringify(loggedDevice(device));
