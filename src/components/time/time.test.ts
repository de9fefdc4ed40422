// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import dayjs from 'dayjs';
import 'dayjs/locale/ru';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimeAgo } from './TimeAgo';
import { useTimeHasPassed } from './useTimeHasPassed';

const NOW = new Date('2024-05-06T12:00:00Z').getTime();
const MINUTE = 60_000;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
  dayjs.locale('en');
});

test.each([
  [-90.5, false, 'an hour 31 minutes ago'],
  [-90.5, true, 'an hour ago'],
  [-59.5, false, '60 minutes ago'],
  [-0.05, false, 'a minute ago'],
  [2 * 1440 + 30, false, '2 days 30 minutes'],
  [0, false, ''],
])('%d minutes from now, short: %s, reads %j', (minutes, short, text) => {
  expect(TimeAgo(NOW + minutes * MINUTE, short)).toBe(text);
});

test('tells how long ago in the language of the dates', () => {
  dayjs.locale('ru');
  expect(TimeAgo(NOW - 121 * MINUTE)).toContain('2 часа 1 минуту');
});

test('notices within a second that a moment has come, and lets no timer run before or after', () => {
  const { result, rerender } = renderHook(useTimeHasPassed, { initialProps: '' as string | number });
  expect([result.current, vi.getTimerCount()]).toEqual([false, 0]);
  rerender(NOW + MINUTE);
  act(() => vi.advanceTimersByTime(MINUTE - 1000));
  expect([result.current, vi.getTimerCount()]).toEqual([false, 1]);
  act(() => vi.advanceTimersByTime(1000));
  expect([result.current, vi.getTimerCount()]).toEqual([true, 0]);
  rerender('no time at all');
  expect(result.current).toBe(false);
});
