/** One business event for the back office's audit trail. Its fields go out as the writer set them. */
export interface PosLogRecord {
  actionTime: string;
  actionCode: number;
  version: number;
  version2: string;
  description?: string;
  invoice?: number | null;
  vxUserId?: number | null;
  actionSum?: number | '';
  quantity?: number;
  cashpointId?: number;
  /** The user's shift, 0 without one; the empty text where a shift of the till itself opens. */
  shift?: number | '';
  posShift?: number | '';
  productId?: number;
  rowAdded?: string;
  preReceiptPrinted?: boolean;
  deviceInfo?: object;
}

/** What happened to the device itself: a failed request (0), a measurement (1), a report that somebody sent (2). */
export interface DeviceLogEntry {
  type: 0 | 1 | 2;
  title: string;
  code: number | string;
  info: unknown;
  /** JSON. */
  deviceInfo: string;
  logTime: string;
}

/** The back office wants to see the till's diary of these days. */
export interface LogFilesRequest {
  requestId: number;
  startDate: string;
  endDate: string;
}

export interface LogsState {
  /** What the back office hasn't taken yet, oldest first. */
  list: PosLogRecord[];
  deviceLogs: DeviceLogEntry[];
}

declare module '@/core/store/actions' {
  interface Actions {
    ADD_LOG: { log: PosLogRecord };
    ADD_LOGS_BULK: { logs: PosLogRecord[] };
    /** `passedOver` stay in the list, though they are older. */
    CLEAR_LOGS: { lastLog: PosLogRecord; actionTime: string; passedOver?: readonly PosLogRecord[] };
    SUBMIT_LOGS_REQUEST: object;
    SUBMIT_LOGS_FAIL: object;
    WIPE_logs: object;
    'DeviceLog/ADD_LOG': { log: DeviceLogEntry };
    'DeviceLog/CLEAR': { lastLog: DeviceLogEntry; logTime: string };
    'DeviceLog/SUBMIT_REQUEST': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    logs: LogsState;
  }
}
