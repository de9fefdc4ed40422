import { communicate } from '@/core/api/communicate';
import { LOG_REQUEST_TIMEOUT } from '@/core/constants/timing';
import type { DeviceLogEntry, PosLogRecord } from '@/features/logs/types';

const options = { timeout: LOG_REQUEST_TIMEOUT * 1000 };

export const postLogs = (data: readonly PosLogRecord[]) =>
  communicate({ url: 'Log', method: 'POST', data, options, isStatusEnough: true });

/** Its own failure writes no device log, or there would be one more to send each time. */
export const postDeviceLogs = (data: readonly DeviceLogEntry[]) =>
  communicate({ url: 'DeviceLog', method: 'POST', data, options, isStatusEnough: true, disableLogging: true });
