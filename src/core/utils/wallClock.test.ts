/*
 * Checks that a daily time is found again at the same clock time, even over days of 23 or 25
 * hours.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { nextTimeOfDay } from './wallClock';

afterEach(() => vi.unstubAllEnvs());

test.each([
  ['06:00:00', '2026-12-30T23:10:00', '2026-12-31T06:00:00'],
  ['06:00', '2026-12-30T05:30:00', '2026-12-30T06:00:00'],
  [undefined, '2026-12-30T14:00:00', '2026-12-31T14:00:00'],
  ['25:00', '2026-12-30T14:00:00', '2026-12-31T14:00:00'],
  // The nights on which the clocks change.
  ['06:00:00', '2026-03-28T22:00:00', '2026-03-29T06:00:00'],
  ['06:00:00', '2026-10-24T22:00:00', '2026-10-25T06:00:00'],
  [undefined, '2026-10-24T22:00:00', '2026-10-25T22:00:00'],
])('the day begins at %s: after %s that is %s', (start, now, expected) => {
  // Comes before any Date is made here, as texts without an offset are read in the zone set.
  vi.stubEnv('TZ', 'Europe/Helsinki');
  expect(nextTimeOfDay(start, new Date(now))).toEqual(new Date(expected));
});
