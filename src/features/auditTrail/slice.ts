import type { Reducer } from '@/core/store/reducer';
import { createReducer } from '@/core/store/reducer';
import type { LogsState } from '@/features/logs/types';
import { recordsOfAction } from './rules/recordsOfAction';

const MOST_DEVICE_LOGS = 100;

const initial: LogsState = { list: [], deviceLogs: [] };

/** What stays after a batch was sent. A list that was replaced meanwhile no longer holds the record: its time decides. */
function unsent<T>(list: T[], last: T, lastTime: string, timeOf: (item: T) => string): T[] {
  const at = list.lastIndexOf(last);
  if (at >= 0) return list.slice(at + 1);
  const sent = Date.parse(lastTime);
  return list.filter((item) => Date.parse(timeOf(item)) > sent);
}

const ownActions = createReducer<LogsState>(initial, {
  ADD_LOG: (state, { log }) => ({ ...state, list: [...state.list, log] }),
  ADD_LOGS_BULK: (state, { logs }) => (logs.length ? { ...state, list: [...state.list, ...logs] } : state),
  CLEAR_LOGS: (state, { lastLog, actionTime, passedOver = [] }) => ({
    ...state,
    list: [
      ...state.list.filter((log) => passedOver.includes(log)),
      ...unsent(state.list, lastLog, actionTime, (log) => log.actionTime),
    ],
  }),
  WIPE_logs: () => initial,
  'DeviceLog/ADD_LOG': (state, { log }) => ({
    ...state,
    deviceLogs: [...state.deviceLogs.slice(1 - MOST_DEVICE_LOGS), log],
  }),
  'DeviceLog/CLEAR': (state, { lastLog, logTime }) => ({
    ...state,
    deviceLogs: unsent(state.deviceLogs, lastLog, logTime, (log) => log.logTime),
  }),
});

export const logsReducer: Reducer<LogsState> = (before, action) => {
  const state = ownActions(before, action);
  const records = recordsOfAction(action);
  return records.length ? { ...state, list: [...state.list, ...records] } : state;
};
