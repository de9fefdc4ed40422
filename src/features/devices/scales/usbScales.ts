import { permissions } from '@/core/permissions/permissions';
import { performAp1ReadWithRetry } from '@/core/platform/scales/ap1';
import { CasStream } from '@/core/platform/scales/casStream';
import { isStreamProtocol } from '@/core/platform/scales/protocols';
import type { ScaleReadResult } from '@/core/platform/scales/reading';
import { ScaleReadStatus } from '@/core/platform/scales/reading';
import { serialSettingsOf } from '@/core/platform/serialLine';
import type { UsbSerial, UsbSerialPortConfig } from '@/core/platform/usbSerial';
import { usbSerial } from '@/core/platform/usbSerial';
import { perStore } from '@/core/store/holder';
import { parseUsbSerialDeviceInfo } from '../rules/deviceInfo';
import type { Device } from '../types';
import { scaleError } from './ScaleError';

const BYTES_AT_ONCE = 64;
const READ_TIMEOUT = 400;
const PAUSE = 25;

interface OpenStream {
  key: string;
  lines: CasStream;
  isAlive: () => boolean;
  stop: () => Promise<void>;
}

/** There is one USB port, so one stream at most. */
const open = perStore((): { stream: OpenStream | null } => ({ stream: null }));

const keyOf = ({ productName: _, ...port }: UsbSerialPortConfig): string => Object.values(port).join(':');

async function allow(serial: UsbSerial, port: UsbSerialPortConfig): Promise<void> {
  await permissions.runExclusive(`usbDevice:${keyOf(port)}`, () => serial.requestPermission(port));
}

/** Listens until it is stopped, or the adapter is pulled out. */
async function openStream(serial: UsbSerial, port: UsbSerialPortConfig): Promise<OpenStream> {
  await allow(serial, port);
  const line = await serial.open(port);
  await line.flush();
  const lines = new CasStream();
  let isAlive = true;
  const listen = async (): Promise<void> => {
    while (isAlive) {
      lines.push(await line.read(BYTES_AT_ONCE, READ_TIMEOUT));
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  };
  listen().catch((error) => {
    isAlive = false;
    console.warn('[comScale] stream read error:', error);
  });
  const stop = async (): Promise<void> => {
    isAlive = false;
    await line.close().catch(() => {});
  };
  return { key: keyOf(port), lines, isAlive: () => isAlive, stop };
}

export async function stopComScaleStream(): Promise<void> {
  const { stream } = open();
  open().stream = null;
  await stream?.stop();
}

async function streamOf(serial: UsbSerial, port: UsbSerialPortConfig): Promise<OpenStream> {
  const { stream } = open();
  if (stream?.isAlive() && stream.key === keyOf(port)) return stream;
  await stopComScaleStream();
  const opened = await openStream(serial, port);
  open().stream = opened;
  return opened;
}

async function hear(serial: UsbSerial, port: UsbSerialPortConfig): Promise<ScaleReadResult> {
  const { lines, isAlive } = await streamOf(serial, port);
  const result = await lines.read(isAlive);
  if (result.status === ScaleReadStatus.Stale) await stopComScaleStream();
  return result;
}

async function ask(serial: UsbSerial, port: UsbSerialPortConfig): Promise<ScaleReadResult> {
  await stopComScaleStream();
  await allow(serial, port);
  const line = await serial.open(port);
  try {
    return await performAp1ReadWithRetry(line);
  } finally {
    await line.close().catch((error) => console.warn('[comScale] close error:', error));
  }
}

function portOf(device: Device): UsbSerialPortConfig {
  const adapter = parseUsbSerialDeviceInfo(device);
  if (!adapter) throw scaleError('labels.scale.comScaleAdapterNotSelected');
  return { ...adapter, ...serialSettingsOf(device) };
}

/** On a handheld the page speaks to the scale itself. */
export async function readComScaleWeightOverUsb(device: Device): Promise<ScaleReadResult> {
  const serial = usbSerial();
  if (!serial) throw scaleError('labels.scale.comScaleTransportUnavailable');
  const port = portOf(device);
  return isStreamProtocol(device.protocolVersion) ? hear(serial, port) : ask(serial, port);
}

export async function primeComScaleStreamOverUsb(device: Device): Promise<void> {
  const serial = usbSerial();
  if (serial && parseUsbSerialDeviceInfo(device)) await streamOf(serial, portOf(device));
}
