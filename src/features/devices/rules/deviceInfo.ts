import { BTDeviceType } from '@/core/constants/enums';
import type { Device } from '../types';

/** Older records of Bluetooth printers hold this and the printer's name. */
export const EPSON_BT_PREFIX = 'Epson_';
export const EPSON_BT_DEVICE_TYPE = BTDeviceType.Epson;
export const GENERAL_BT_DEVICE_TYPE = BTDeviceType.General;

/** How a serial adapter is found again among those that are plugged in. */
export interface UsbSerialDeviceInfo {
  vendorId: number;
  productId: number;
  serialNumber: string | null;
  productName: string | null;
}

function parse(text: string | null | undefined): Partial<UsbSerialDeviceInfo> | null {
  try {
    return JSON.parse(text || 'null');
  } catch {
    return null;
  }
}

export function parseUsbSerialDeviceInfo({ deviceInfo }: Pick<Device, 'deviceInfo'>): UsbSerialDeviceInfo | null {
  const { vendorId, productId, serialNumber, productName } = parse(deviceInfo) ?? {};
  if (typeof vendorId !== 'number' || typeof productId !== 'number') return null;
  return { vendorId, productId, serialNumber: serialNumber ?? null, productName: productName ?? null };
}

export const serializeUsbSerialDeviceInfo = (info: UsbSerialDeviceInfo): string => {
  const { vendorId, productId, serialNumber, productName } = info;
  return JSON.stringify({ vendorId, productId, serialNumber: serialNumber ?? null, productName: productName ?? null });
};

const inHex = (id: number): string => id.toString(16).padStart(4, '0');

export const describeUsbSerialDevice = ({ productName, vendorId, productId }: UsbSerialDeviceInfo): string =>
  productName || `${inHex(vendorId)}:${inHex(productId)}`;
