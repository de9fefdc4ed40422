import { DevicePort } from '@/core/constants/enums';
import { modelOfNotation } from '@/features/devices/rules/printers';
import { getTitleKey } from '@/features/devices/rules/titles';
import { translate } from '@/translations/translate';
import type { PrintTarget } from '../types';

/** A kitchen's printer at another cashpoint has its number there in the place of a model. */
export const modelOf = ({ deviceId, isKitchenReceipt }: PrintTarget): number =>
  (isKitchenReceipt ? modelOfNotation(deviceId) : deviceId) ?? 0;

/** As the user knows the printer. */
export const printerName = (printer: PrintTarget): string => printer.alias || translate(getTitleKey(modelOf(printer)));

/** For the log. What tells a device from others can hold a key to it; of a driver it is the printer's name. */
export const loggedDevice = ({ deviceInfo, ...device }: PrintTarget): PrintTarget =>
  device.port === DevicePort.DRV ? { ...device, deviceInfo } : device;

export const describeDevice = (device: PrintTarget): string => JSON.stringify(loggedDevice(device));
