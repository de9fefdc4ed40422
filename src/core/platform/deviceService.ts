import type { KioskDisplayMetrics } from '@/features/kiosk/types';
import { browserDevice } from './browserDevice';

export interface DeviceDescription {
  brand: string;
  model: string;
  /** The maker's own name of the model. */
  modelId: string;
  systemVersion: string;
  isTablet: boolean;
  carrier: string;
  /** Milliseconds since 1970, as all times here; sizes are in bytes. */
  firstInstallTime: number;
  freeDiskStorage: number;
  totalMemory: number;
}

export interface NetworkState {
  type: 'wifi' | 'cellular' | 'other' | 'none';
  /** Of the Wi-Fi, from 0 to 100. */
  strength?: number;
  generation?: '2g' | '3g' | '4g' | '5g';
}

/** What the device tells of itself. A handheld's shell puts its own in the place of the browser's. */
export interface DeviceService {
  describe(): Promise<DeviceDescription>;
  manufacturer(): Promise<string>;
  uniqueId(): Promise<string>;
  /** Where the system may change the id under us: takes the present one over and gives it. */
  syncUniqueId?(): Promise<string>;
  /** The network address, where the system tells it. */
  mac?(): Promise<string>;
  /** This device's own address in the shop's network, while it is on Wi-Fi. */
  wifiAddress?(): Promise<string>;
  /** Tells now and at each change what the device hangs on, until the function that it gives is called. */
  watchNetwork?(listener: (network: NetworkState) => void): () => void;
  /** Paints the bar of the system, where there is one; nothing hides it. */
  setSystemBar?(color: string | null): void;
  /** The system runs short of memory. Gives the function that stops listening. */
  onMemoryWarning?(listener: () => void): () => void;
  memory(): Promise<{ total: number; used: number }>;
  /** "mobile", "tablet" or "desktop", where the device itself knows which layout suits it; on Android only. */
  deviceType?(): Promise<string>;
  /** How large the display is; on Android only. */
  getKioskDisplayMetrics?(): Promise<KioskDisplayMetrics>;
  /** Where the app fills the screen and the device has no button to leave it. */
  exitApp?(): void;
}

export const deviceService = (): DeviceService => globalThis.tillShell?.deviceService ?? browserDevice;
