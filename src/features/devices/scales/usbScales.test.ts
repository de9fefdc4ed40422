import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ap1Checksum } from '@/core/platform/scales/ap1';
import type { UsbSerial, UsbSerialPortConfig } from '@/core/platform/usbSerial';
import { serializeUsbSerialDeviceInfo } from '../rules/deviceInfo';
import type { Device } from '../types';
import { readComScaleWeightOverUsb, stopComScaleStream } from './usbScales';

const adapter = { vendorId: 0x0403, productId: 0x6001, serialNumber: null, productName: null };
const SCALE: Device = { deviceId: 15, port: 'USB', deviceInfo: serializeUsbSerialDeviceInfo(adapter) };

let opened: UsbSerialPortConfig[];
let isPluggedIn: boolean;
let isOpen: boolean;
/** What the scale sends when it is read, and what it answers when it is asked. */
let line: string;
const answers: Record<number, Uint8Array> = {};

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  opened = [];
  isPluggedIn = true;
  isOpen = false;
  line = '';
  let waiting: Uint8Array = new Uint8Array();
  const usbSerial: UsbSerial = {
    listDevices: async () => [adapter],
    requestPermission: async () => true,
    async open(port) {
      if (isOpen) throw new Error('The port is in use');
      isOpen = true;
      opened.push(port);
      return {
        flush: () => {},
        write: ([command = 0]) => {
          waiting = answers[command] ?? new Uint8Array();
        },
        async read(count, timeoutMs) {
          if (!isPluggedIn) throw new Error('The adapter is gone');
          const bytes = waiting.length > 0 ? waiting.slice(0, count) : new TextEncoder().encode(line);
          waiting = new Uint8Array();
          if (bytes.length === 0) await new Promise((resolve) => setTimeout(resolve, timeoutMs));
          return bytes;
        },
        close: async () => {
          isOpen = false;
        },
      };
    },
  };
  globalThis.tillShell = { usbSerial };
});

afterEach(async () => {
  await stopComScaleStream();
  globalThis.tillShell = undefined;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function read(device: Device) {
  const result = readComScaleWeightOverUsb(device);
  result.catch(() => {});
  await vi.advanceTimersByTimeAsync(10_000);
  return result;
}

test('a handheld hears the scale on its adapter, also after the adapter was pulled out', async () => {
  line = '  1.250 kg\r\n';
  expect(await read(SCALE)).toEqual({ status: 'ok', weight: 1.25, unit: 'kg' });
  isPluggedIn = false;
  await vi.advanceTimersByTimeAsync(1000);
  isPluggedIn = true;
  expect(await read(SCALE)).toMatchObject({ weight: 1.25 });
  expect(await read({ ...SCALE, baud: 4800 })).toMatchObject({ weight: 1.25 });
  expect(opened.map(({ baudRate }) => baudRate)).toEqual([9600, 9600, 4800]);
});

test('a scale that has to be asked gets the port to itself', async () => {
  line = '1.250 kg\r\n';
  await read(SCALE);
  line = '';
  const frame = new TextEncoder().encode('..S- 0.500kg\0..');
  frame[12] = ap1Checksum(frame);
  answers[5] = Uint8Array.of(6);
  answers[17] = frame;
  expect(await read({ ...SCALE, protocolVersion: 'AP1' })).toEqual({ status: 'ok', weight: -0.5, unit: 'kg' });
  expect(isOpen).toBe(false);
});

test('a scale without an adapter says what to do', async () => {
  await expect(read({ ...SCALE, deviceInfo: '' })).rejects.toThrow('Choose the USB adapter');
});
