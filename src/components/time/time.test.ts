// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimeAgo } from './TimeAgo';
import { useTimeHasPassed } from './useTimeHasPassed';

const NOW = new Date('2024-05-06T12:00:00Z').getTime();
const MINUTE = 60_000;

beforeEach(() => {
  // The fake clock also fixes what `Date` gives, so the texts and the moments below are counted
  // from a time that stands still.
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
});

// Part minutes are rounded up: 90.5 becomes 91, hence 1 h 31 min. 59.5 becomes 60 but stays in
// minutes, as a whole hour has not passed; 1439.5 becomes 1440, exactly one day with no hours or
// minutes left to name.
test.each([
  [-90.5, false, '1 h 31 min ago'],
  [-90.5, true, '1 h ago'],
  [-59.5, false, '60 min ago'],
  [-1439.5, false, '1 d ago'],
  [-0.05, false, '1 min ago'],
  [2 * 1440 + 30, false, '2 d 30 min'],
  [0, false, ''],
])('%d minutes from now, short: %s, reads %j', (minutes, short, text) => {
  expect(TimeAgo(NOW + minutes * MINUTE, short)).toBe(text);
});

test('notices within a second that a moment has come, and lets no timer run before or after', () => {
  const { result, rerender } = renderHook(useTimeHasPassed, { initialProps: '' as string | number });
  // An empty moment must not even start the ticker.
  expect([result.current, vi.getTimerCount()]).toEqual([false, 0]);
  rerender(NOW + MINUTE);
  act(() => vi.advanceTimersByTime(MINUTE - 1000));
  expect([result.current, vi.getTimerCount()]).toEqual([false, 1]);
  act(() => vi.advanceTimersByTime(1000));
  expect([result.current, vi.getTimerCount()]).toEqual([true, 0]);
  // The moment had come, so this also shows that the answer follows a new moment back to false.
  rerender('no time at all');
  expect(result.current).toBe(false);
});
