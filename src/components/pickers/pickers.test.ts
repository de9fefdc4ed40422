/*
 * Checks the plain date arithmetic behind the pickers: the month grid, moving a moment to another
 * day, rounding to the minute step, and what the bounds refuse. The dates carry no offset, so they
 * are read and formatted in the local time of the machine.
 */
import dayjs from 'dayjs';
import { describe, expect, it } from 'vitest';
import { getRejection } from './bounds';
import { getMinutes, getShownMinute, isHourOffered, pickHour, roundUpToInterval } from './minutes';
import { getMonthGrid, moveToDay } from './monthGrid';

const time = (moment: dayjs.Dayjs): string => moment.format('YYYY-MM-DD HH:mm:ss');

// The first of October 2023 is a Sunday, day 0, so (0 + 6) % 7 = 6 days go before it, back to 25
// September. For a Monday it is (1 + 6) % 7 = 0.
it.each([
  ['begins on a Monday', '2021-02-10', '2021-02-01', '2021-03-14'],
  ['begins on a Sunday', '2023-10-31', '2023-09-25', '2023-11-05'],
  ['holds the change to summer time', '2024-03-15', '2024-02-26', '2024-04-07'],
])('shows six whole weeks of a month that %s', (_, month, first, last) => {
  const days = getMonthGrid(dayjs(month)).map((day) => day.format('YYYY-MM-DD'));
  // A day repeated around a clock change would make the set smaller than 42.
  expect(new Set(days).size).toBe(42);
  expect([days[0], days[41]]).toEqual([first, last]);
});

it('keeps the time of day when another day is picked', () => {
  expect(time(moveToDay(dayjs('2024-01-31T18:45:12'), dayjs('2024-02-05')))).toBe('2024-02-05 18:45:12');
});

// For 10:50 the minute becomes 4 * 15 = 60, which carries into the next hour. Seconds are left
// alone.
it.each([
  ['10:07:30', 15, '10:15:30'],
  ['10:50:00', 15, '11:00:00'],
  ['10:30:00', 15, '10:30:00'],
  ['10:07:00', 1, '10:07:00'],
])('opens at %s with a step of %i minutes on %s', (now, interval, shown) => {
  expect(roundUpToInterval(dayjs(`2024-05-01T${now}`), interval).format('HH:mm:ss')).toBe(shown);
});

describe('bounds', () => {
  const opened = '2024-05-01T12:00:00';
  // Twenty seconds past the bound: too late by the exact moment, but still the same day.
  const later = dayjs('2024-05-01T12:00:20');

  it('take today as the latest day, however late it is', () => {
    expect(getRejection(later, { maximumDate: opened }, 'day')).toBeNull();
    expect(getRejection(later, { maximumDate: opened })).toBe('maximumTime');
    expect(getRejection(later.add(1, 'day'), { maximumDate: opened }, 'day')).toBe('maximumTime');
    expect(getRejection(later.subtract(1, 'day'), { minimumDate: opened }, 'day')).toBe('minimumTime');
  });

  it('leave out the hours without a minute to pick', () => {
    const minutes = getMinutes(15);
    // The last quarter of hour 11 is 11:45, just before the bound, so the whole hour drops out.
    const from = { minimumDate: '2024-05-01T11:46:00' };
    const offered = (hour: number): boolean => isHourOffered(later, hour, minutes, from);
    expect([10, 11, 12].map(offered)).toEqual([false, false, true]);
  });

  it('move the minute to one that the picked hour still offers', () => {
    const minutes = getMinutes(5);
    const from = { minimumDate: '2024-05-01T11:41:00' };
    // 11:10 lies before the bound, so the first step after 11:41 is taken; 11:50 below is allowed
    // and stays.
    expect(pickHour(dayjs('2024-05-01T12:10:00'), 11, minutes, from).format('HH:mm')).toBe('11:45');
    expect(pickHour(dayjs('2024-05-01T12:50:00'), 11, minutes, from).format('HH:mm')).toBe('11:50');
  });
});

it('shows the first minute for one after the last that the list offers', () => {
  // The list ends at 55, so nothing follows 58 and the first row stands in.
  expect(getShownMinute(58, getMinutes(5))).toBe(0);
  expect(getShownMinute(57, getMinutes(5))).toBe(0);
  expect(getShownMinute(51, getMinutes(5))).toBe(55);
});
