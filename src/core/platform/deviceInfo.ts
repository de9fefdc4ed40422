/*
 * Describes the device and writes what the lookup reports to the till's log.
 */
import { addPosLog } from '@/core/log/appLogger';
import type { DeviceInfo } from './deviceDescription';
import { describeDevice } from './deviceDescription';

export const getDeviceInfo = (): Promise<DeviceInfo> => describeDevice((line) => void addPosLog(line));
