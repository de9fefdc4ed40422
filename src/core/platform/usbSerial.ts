import type { ScaleSerialLink } from './scales/ap1';
import type { SerialSettings } from './serialLine';

/** How a serial adapter is found again among those that are plugged in. */
export interface UsbSerialDeviceInfo {
  vendorId: number;
  productId: number;
  serialNumber: string | null;
  productName: string | null;
}

export type UsbSerialPortConfig = UsbSerialDeviceInfo & SerialSettings;

/** A handheld's way to serial devices, by adapters in its USB port. */
export interface UsbSerial {
  listDevices(): Promise<UsbSerialDeviceInfo[]>;
  /** The system asks the user. */
  requestPermission(port: UsbSerialPortConfig): Promise<unknown>;
  open(port: UsbSerialPortConfig): Promise<ScaleSerialLink & { close(): Promise<unknown> }>;
}

export const usbSerial = (): UsbSerial | null => globalThis.tillShell?.usbSerial ?? null;
