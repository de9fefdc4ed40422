import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { SerialDevice } from '../../../backoffice/serialDevice';
import { plugIn } from '../../../backoffice/serialDevice';
import { ComPorts } from '../serial/comPorts';
import { ComPrinters } from './comPrinters';

const DEVICE = { port: 'COM5', baud: 115_200 };

let folder: string;
let line: SerialDevice;
let taken: Buffer[];
let printers: ComPrinters;

beforeEach(() => {
  folder = mkdtempSync(path.join(tmpdir(), 'ports-'));
  line = plugIn(folder, 'COM5');
  taken = [];
  line.onData((bytes) => taken.push(Buffer.from(bytes)));
  printers = new ComPrinters(new ComPorts('linux', folder));
});

afterEach(() => {
  line.unplug();
  rmSync(folder, { recursive: true });
});

const arrived = () => Buffer.concat(taken);

it('brings every byte to the printer, and lets go of its port for the next receipt', async () => {
  const receipt = Uint8Array.from({ length: 20_000 }, (_, index) => index % 256);
  await printers.print(DEVICE, receipt);
  // Unlike a real line, a pseudo-terminal forgets what nobody has read when it is opened again.
  await expect.poll(() => arrived().length).toBe(receipt.length);
  await printers.print(DEVICE, receipt);
  await expect.poll(() => arrived().equals(Buffer.concat([receipt, receipt]))).toBe(true);
});

it('prints how the port is set', async () => {
  await printers.test(DEVICE);
  await expect.poll(() => arrived().toString('latin1')).toContain('Port: COM5\nBaud: 115200\nParity: none');
});

it('gives up a printer that takes nothing more', async () => {
  const stuck = new ComPrinters({
    areThere: true,
    release: async () => {},
    create: () => ({ on: () => {}, removeAllListeners: () => {}, open: () => {}, path: 'COM5' }),
  } as unknown as ComPorts);
  await expect(stuck.print(DEVICE, new Uint8Array(9), 20)).rejects.toThrow('COM printer timeout after 20ms on COM5');
});

it.each([
  ['linux', DEVICE, 'COM_PRINTING_WINDOWS_ONLY'],
  ['win32', { port: 'TCP' }, 'COM port name is missing from device configuration'],
])('on %s tells what is wrong with %j', async (platform, device, text) => {
  await expect(new ComPrinters(new ComPorts(platform)).print(device, new Uint8Array(9))).rejects.toThrow(text);
});
