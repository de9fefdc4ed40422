import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import { deviceFacts } from '@/features/devices/facts';
import { cloudTerminalOf } from '@/features/devices/rules/deviceInfo';
import type { Device } from '@/features/devices/types';
import { terminalError } from '../nexo/errors';
import { presentAddress } from './regions';

/** A terminal as its maker's cloud knows it. */
export interface CloudAddress {
  poiid: string;
  /** Of its region, with a place for the merchant's account. */
  apiAddress: string;
}

/** Throws for a device that isn't such a terminal, or was never connected to one. */
export function getRequestParamsFromDevice(device: Device | undefined): CloudAddress {
  if (!device) throw terminalError('DeviceMissing');
  if (deviceFacts(device.deviceId)?.terminal !== 'adyen') throw terminalError('InvalidDevice');
  const info = cloudTerminalOf(device);
  if (!device.ip || !info) throw terminalError('InvalidDeviceInfo');
  if (!info.apiAddress) {
    void addPosLog('AdyenTerminal::getRequestParamsFromDevice Adyen API not found, connecting to European API');
  }
  return { poiid: device.ip, apiAddress: presentAddress(info.apiAddress) };
}

/** The terminal that took an order, also when it was removed from the till since. */
export const addressOf = ({ poiid, apiAddress }: Partial<CloudAddress>): CloudAddress | null =>
  poiid ? { poiid, apiAddress: presentAddress(apiAddress) } : null;

/** The merchant's account; the back office holds the key to it. Throws when there is none. */
export function merchantOf({ config }: RootState): string {
  const { account, secretExists } = config.adyenConfig ?? {};
  if (!account || !secretExists) throw terminalError('ApiNotInitialized');
  return account;
}
