import type { Dayjs } from 'dayjs';

const DAYS_SHOWN = 42;

/** Six whole weeks, from the Monday on or before the first of the month. */
export function getMonthGrid(month: Dayjs): Dayjs[] {
  const first = month.startOf('month');
  const daysBefore = (first.day() + 6) % 7;
  return Array.from({ length: DAYS_SHOWN }, (_, index) => first.add(index - daysBefore, 'day'));
}

/** The day of the calendar changes, the time of day stays. */
export const moveToDay = (moment: Dayjs, day: Dayjs): Dayjs =>
  day.hour(moment.hour()).minute(moment.minute()).second(moment.second()).millisecond(moment.millisecond());
