/** A reader beside the device, as the maker's software tells of it. */
export interface ReaderState {
  state?: string;
  connectionTransport?: string;
  model?: string;
  serialNumber?: string;
  pinCapable?: boolean;
  firmwareInfo?: { firmwareVersion?: string };
  batteryInfo?: { percentage?: number; isCharging?: boolean };
}

/** What the reader stands in. */
export interface DockState {
  state?: string;
  dockType?: string;
  serialNumber?: string;
  firmwareVersion?: string;
}

interface Due {
  /** Milliseconds since 1970; without it there is no hurry. */
  requiredDate?: number;
}

export interface FirmwareState extends Due {
  state?: string;
}

export interface DockFirmware extends Due {
  available?: boolean;
}

export type FirmwareSeverity = 'none' | 'info' | 'warning';

export interface CardReaderSlice {
  connectionState: ReaderState | null;
  dockState: DockState | null;
  firmwareUpdateState: FirmwareState | null;
  dockFirmwareUpdateSummary: DockFirmware | null;
  firmwareUpdateSeverity: FirmwareSeverity;
  subscribed: boolean;
  lastFirmwareCheckAt: number | null;
  /** Somebody has read that an update waits. */
  firmwarePromptAcknowledged: boolean;
  /** The maker's own screen covers the till. */
  deviceManagerOpen: boolean;
}

declare module '@/core/store/actions' {
  interface Actions {
    'CardReader/CHANGE': { fields: Partial<CardReaderSlice> };
    'CardReader/RESET': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    cardReader: CardReaderSlice;
  }
}
