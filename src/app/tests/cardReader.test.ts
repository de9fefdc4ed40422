import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { runDistanceReaderTest, subscribeToDistanceReader } from '@/features/devices/readers/distanceReader';
import type { SerialDevice } from '../../../backoffice/serialDevice';
import { plugIn } from '../../../backoffice/serialDevice';
import { answerDistanceReaderRequests } from '../../../desktop/devices/readers/readerChannels';
import { ComPorts } from '../../../desktop/devices/serial/comPorts';
import { linkHost } from '../testing/linkHost';

const READER = { deviceId: 47, port: 'COM3' };
const CARD = 'Mifare[0A1B2C3D]\r\n';

let folder: string;
let line: SerialDevice;
let unlink: () => Promise<void>;
let read: string[];
let leave: (() => void)[];

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  folder = mkdtempSync(path.join(tmpdir(), 'ports-'));
  line = plugIn(folder, 'COM3');
  unlink = linkHost((host) => answerDistanceReaderRequests(host, new ComPorts('linux', folder)));
  read = [];
  leave = [];
});

afterEach(async () => {
  vi.useRealTimers();
  for (const each of leave) each();
  await unlink();
  line.unplug();
  rmSync(folder, { recursive: true });
  vi.restoreAllMocks();
});

const openScreen = (name: string, device = READER): void =>
  void leave.push(subscribeToDistanceReader(device, (card) => read.push(`${name} ${card}`)));

/** Until the reader is open: cards that are held to it before are lost. */
const hold = (number: number, to: SerialDevice): Promise<void> =>
  vi.waitFor(
    () => {
      to.send(CARD);
      expect(read.length).toBeGreaterThanOrEqual(number);
    },
    { interval: 100 },
  );

test('all open screens hear of a card, on the port of the latest settings', async () => {
  const other = plugIn(folder, 'COM4');
  openScreen('login');
  openScreen('bill', { ...READER, port: 'COM4' });
  await hold(2, other);
  expect(read.slice(0, 2)).toEqual(['login 04406922', 'bill 04406922']);
  other.unplug();
});

test('a screen that opens while the last one closes finds the reader open', async () => {
  openScreen('login');
  await hold(1, line);
  leave.pop()?.();
  openScreen('bill');
  await hold(read.length + 1, line);
  expect(read.at(-1)).toBe('bill 04406922');
});

test('the login screen hears cards again when a plug was loose for 20 seconds', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const opening = vi.spyOn(ComPorts.prototype, 'create');
  const soon = (check: () => void): Promise<void> =>
    vi.waitFor(() => {
      vi.advanceTimersByTime(1000);
      check();
    });
  openScreen('login');
  await hold(1, line);
  line.unplug();
  await soon(() => expect(opening.mock.calls.length).toBeGreaterThan(2));
  line = plugIn(folder, 'COM3');
  const before = read.length;
  await soon(() => {
    line.send(CARD);
    expect(read.length).toBeGreaterThan(before);
  });
});

test('a test of other settings has the reader to itself, and gives it back', async () => {
  openScreen('login');
  await hold(1, line);
  const other = plugIn(folder, 'COM4');
  const result = runDistanceReaderTest({ ...READER, port: 'COM4' }, new AbortController().signal);
  const timer = setInterval(() => other.send(CARD), 50);
  expect(await result).toEqual({ status: 'read', card: '04406922' });
  clearInterval(timer);
  expect(await runDistanceReaderTest({ ...READER, port: 'COM9' }, new AbortController().signal)).toEqual({
    status: 'notOpened',
  });
  other.unplug();
  await hold(read.length + 1, line);
});
