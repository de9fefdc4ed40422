/*
 * Checks where the device's id comes from: the host if it answers, otherwise an id kept in the
 * key-value store. Each test starts with an empty store and no host, and collects the reported
 * lines.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { describeDevice, findDeviceId } from './deviceDescription';
import { setHostApi } from './hostApi';
import { setKeyValueEntries } from './keyValueStore';
import { memoryEntries } from './memoryEntries';

const lines: string[] = [];
const report = (line: string) => void lines.push(line);
/**
 * Only the platform and the id lookup are there, hence the cast.
 */
const host = (getMachineId: (create: boolean) => Promise<string>) =>
  setHostApi({ platform: 'win32', device: { getMachineId } } as unknown as Parameters<typeof setHostApi>[0]);

beforeEach(() => {
  lines.length = 0;
  setKeyValueEntries(memoryEntries(new Map()));
});

afterEach(() => {
  setHostApi(undefined);
  vi.useRealTimers();
});

test("a till with a host goes by the host's id", async () => {
  // The answer depends on the flag, which shows that findDeviceId passes it on and describeDevice
  // always sends false.
  host(async (create) => (create ? 'made' : 'of the machine'));
  expect(await findDeviceId(true, report)).toBe('made');
  expect(await describeDevice(report)).toMatchObject({
    osName: 'Windows',
    uniqueId: 'of the machine',
    deviceId: 'of the machine',
  });
  expect(lines).toEqual([expect.stringContaining('made'), expect.stringContaining('of the machine')]);
});

test('without one, or when it fails or never answers, by an id of its own that stays', async () => {
  // Asked at once on an empty store, both must get the same id; without a host the flag makes no
  // difference.
  const [own, again] = await Promise.all([findDeviceId(false, report), findDeviceId(true, report)]);
  expect(own).toMatch(/^[\w-]{36}$/);
  expect(again).toBe(own);
  expect((await describeDevice(report)).osName).toBe('Web');

  host(() => Promise.reject(new Error('Unable to retrieve machine ID: gone')));
  expect(await findDeviceId(false, report)).toBe(own);
  expect(lines.at(-1)).toContain('Unable to retrieve machine ID: gone');

  // The clock has to be faked before the lookup starts, or its time limit would run on a real
  // timer.
  vi.useFakeTimers();
  // This promise never settles, so only the time limit of 10,000 ms can end the wait.
  host(() => new Promise(() => {}));
  const late = findDeviceId(false, report);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await late).toBe(own);
});
