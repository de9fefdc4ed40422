import type { ThunkAction } from '@/core/store/thunk';
import type { DeviceLogEntry, PosLogRecord } from './types';

/** Queues a record of the audit trail; who, where and in which shift are filled in on its way. */
export const addLog =
  (log: PosLogRecord): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'ADD_LOG', log });
  };

export const handleAddLogsBulk = (logs: PosLogRecord[]) => ({ type: 'ADD_LOGS_BULK', logs }) as const;

export const addDeviceLog =
  (log: DeviceLogEntry): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'DeviceLog/ADD_LOG', log });
  };
