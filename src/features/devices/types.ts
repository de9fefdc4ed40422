/**
 * A printer, scale, reader, drawer or terminal of this cashpoint. What else the back office keeps of it travels along
 * unchanged.
 */
export interface Device {
  /** Given by the back office. */
  rowId?: number;
  /** The model; a cashpoint has at most one device of each. */
  deviceId: number;
  /** One of `DevicePort`, or a serial port's name such as "COM3". */
  port?: string;
  /** The network or Bluetooth address, or how a card terminal's maker knows it. */
  ip?: string;
  tcpport?: number | null;
  /** The user's own name for it. */
  alias?: string;
  codePage?: string;
  /** Print through another cashpoint, by its printer's number there. */
  destinationCashpoint?: number | null;
  destinationPrinter?: number | string | null;
  /** What else tells the device from others; its form depends on the kind of device. */
  deviceInfo?: string;
  baud?: number;
  parity?: string;
  data?: number;
  stop?: number;
  protocolVersion?: string;
  /** How a distance reader gives its card numbers; each model has a meaning of its own. */
  deviceFlag?: boolean;
  /** In hex: "0x10DE". */
  customPrefix?: string | null;
  customSufix?: string | null;
}

export interface DevicesState {
  list: Device[];
  /** The receipt printer that the user chose last. */
  lastReceiptPrinterRowId: number | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Devices/LOAD_SUCCESS': { data: Device[] };
    'Devices/UPDATE_DEVICE': { device: Device };
    'Devices/ADD_DEVICE': { device: Device };
    'Devices/DELETE_DEVICE': { rowId: number | undefined };
    'Devices/SET_LAST_RECEIPT_PRINTER_ROW_ID': { rowId: number | null };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    devices: DevicesState;
  }
}

declare module '@/core/services' {
  interface OptionalServices {
    /** Asks the card terminal on the network for its own settings. */
    terminalSetParametersRequest: () => void;
    /** Lets go of the terminal that is built into this device. */
    removeTerminalConnection: () => Promise<unknown>;
    /** The terminal takes its orders from the till. */
    setTerminalToEcrMode: () => Promise<unknown>;
    runAdyenSDKStartupLifecycle: () => Promise<unknown>;
    ensureAdyenSDKForegroundHandler: () => void;
    runAdyenSDKInitAfterDataSync: () => Promise<unknown>;
    /** Whether this build can take cards on the device itself; asked on Android only. */
    isAdyenSDKBundled: () => boolean;
  }
}
