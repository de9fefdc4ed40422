/*
 * Runs the memory monitor against a made-up device to pin down its warning limit and how starting,
 * system warnings and stopping drive its checks. The log is mocked, so the tests count calls to
 * it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { addPosLog } from '@/core/log/appLogger';
import { browserDevice } from '@/core/platform/browserDevice';
import { MemoryMonitor } from './memoryMonitor';

vi.mock('@/core/log/appLogger');

// Fake timers and recorded calls outlast a test; without this reset the line counts would add up
// from case to case.
afterEach(() => {
  vi.useRealTimers();
  vi.mocked(addPosLog).mockClear();
});

const lines = () => vi.mocked(addPosLog).mock.calls.map(([line]) => line);

// The limit itself is not yet high: 85.00 > 85 fails and leaves one line, 86.00 adds the second.
test.each([
  [85, 1],
  [86, 2],
])('at %i percent it writes %i lines', async (percent, count) => {
  const memory = async () => ({ total: 4 * 1024 ** 3, used: 0.04 * percent * 1024 ** 3 });
  globalThis.tillShell = { deviceService: { ...browserDevice, memory } };
  const monitor = new MemoryMonitor();
  await monitor.checkMemoryUsage();
  expect(lines()).toHaveLength(count);
  expect(lines()[0]).toContain(`"totalMemory":"4.00 GB"`);
  expect(monitor.getLastMemoryCheck()?.memoryUsagePercentage).toBe(`${percent}.00`);
});

test('started twice it checks every five minutes once, and when the system warns', async () => {
  vi.useFakeTimers();
  const memory = vi.fn(async () => ({ total: 100, used: 1 }));
  const listeners = new Set<() => void>();
  const onMemoryWarning = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  globalThis.tillShell = { deviceService: { ...browserDevice, memory, onMemoryWarning } };
  const monitor = new MemoryMonitor();
  await monitor.startMonitoring();
  await monitor.startMonitoring();
  // Forgets the check that each start makes at once. What remains is 600,000 ms / 300,000 ms = 2
  // rounds; a second timer chain would make 4.
  memory.mockClear();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(memory).toHaveBeenCalledTimes(2);
  for (const warn of listeners) warn();
  expect(memory).toHaveBeenCalledTimes(3);
  monitor.stopMonitoring();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(memory).toHaveBeenCalledTimes(3);
  expect(listeners.size).toBe(0);
});
