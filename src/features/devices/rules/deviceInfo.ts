import { BTDeviceType } from '@/core/constants/enums';
import type { UsbSerialDeviceInfo } from '@/core/platform/usbSerial';
import type { Device } from '../types';

/** Older records of Bluetooth printers hold this and the printer's name. */
const EPSON_BT_PREFIX = 'Epson_';
const EPSON_BT_DEVICE_TYPE = BTDeviceType.Epson;
export const GENERAL_BT_DEVICE_TYPE = BTDeviceType.General;

/** What a text such as `{"type":"EPSON"}` holds; nothing for one of another form. */
function parse<T extends object>(text: string | null | undefined): Partial<T> {
  try {
    return text?.startsWith('{') ? JSON.parse(text) : {};
  } catch {
    return {};
  }
}

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

export function parseUsbSerialDeviceInfo({ deviceInfo }: Pick<Device, 'deviceInfo'>): UsbSerialDeviceInfo | null {
  const { vendorId, productId, serialNumber, productName } = parse<UsbSerialDeviceInfo>(deviceInfo);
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

export interface BluetoothPrinterInfo {
  isEpson: boolean;
  name: string;
  /** Where a printer of any other make takes what it shall print; empty until one was chosen. */
  serviceUUID: string;
  characteristicUUID: string;
}

/** The Bluetooth printer that was chosen, as far as its record says which one. */
export function bluetoothPrinterOf({ deviceInfo }: Pick<Device, 'deviceInfo'>): BluetoothPrinterInfo {
  if (deviceInfo?.startsWith(EPSON_BT_PREFIX)) {
    return { isEpson: true, name: deviceInfo.slice(EPSON_BT_PREFIX.length), serviceUUID: '', characteristicUUID: '' };
  }
  const { type, name, serviceUUID, characteristicUUID } =
    parse<Record<'type' | Exclude<keyof BluetoothPrinterInfo, 'isEpson'>, unknown>>(deviceInfo);
  return {
    isEpson: type === EPSON_BT_DEVICE_TYPE,
    name: textOf(name),
    serviceUUID: textOf(serviceUUID),
    characteristicUUID: textOf(characteristicUUID),
  };
}

/** Model and serial number of a terminal that is reached through its maker's cloud. */
export function terminalModelOf(device: Pick<Device, 'deviceInfo'>): string {
  const { modelName, serialNumber } = cloudTerminalOf(device) ?? {};
  return [modelName, serialNumber].filter(Boolean).join(' - ');
}

export interface CloudTerminalInfo {
  modelName: string;
  serialNumber: string;
  /** Of its region. */
  apiAddress: string;
}

/** A terminal that is reached through its maker's cloud; nothing while none was chosen. */
export function cloudTerminalOf({ deviceInfo }: Pick<Device, 'deviceInfo'>): CloudTerminalInfo | null {
  const { modelName, serialNumber, apiAddress } = parse<Record<keyof CloudTerminalInfo, unknown>>(deviceInfo);
  if (!deviceInfo?.startsWith('{')) return null;
  return { modelName: textOf(modelName), serialNumber: textOf(serialNumber), apiAddress: textOf(apiAddress) };
}

export interface PairedTerminalInfo {
  serialNumber: string;
  /** Given by the terminal when it was paired: whoever has it can charge cards there. */
  authToken: string;
}

/** A terminal that is spoken to directly; both are empty until it was paired. */
export function pairedTerminalOf({ deviceInfo }: Pick<Device, 'deviceInfo'>): PairedTerminalInfo {
  const { serialNumber, authToken } = parse<Record<keyof PairedTerminalInfo, unknown>>(deviceInfo);
  return { serialNumber: textOf(serialNumber), authToken: textOf(authToken) };
}
