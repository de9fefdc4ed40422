import type { Dayjs } from 'dayjs';
import type { Bounds } from './bounds';
import { getRejection } from './bounds';

export const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

export const getMinutes = (interval: number): number[] =>
  Array.from({ length: Math.ceil(60 / interval) }, (_, index) => index * interval);

/** Up to the next minute that the list offers; the sixtieth is the next hour's first. */
export const roundUpToInterval = (moment: Dayjs, interval: number): Dayjs =>
  interval > 1 ? moment.minute(Math.ceil(moment.minute() / interval) * interval) : moment;

/** The row that stands for a minute between two rows is the one after it, and the first row after the last. */
export const getShownMinute = (minute: number, minutes: readonly number[]): number =>
  minutes.find((offered) => offered >= minute) ?? 0;

export const isTimeOffered = (moment: Dayjs, hour: number, minute: number, bounds: Bounds): boolean =>
  getRejection(moment.hour(hour).minute(minute), bounds) === null;

export const isHourOffered = (moment: Dayjs, hour: number, minutes: readonly number[], bounds: Bounds): boolean =>
  minutes.some((minute) => isTimeOffered(moment, hour, minute, bounds));

/** Keeps the minute shown where the bounds allow it in the new hour, else takes the hour's first that they do. */
export function pickHour(moment: Dayjs, hour: number, minutes: readonly number[], bounds: Bounds): Dayjs {
  const shown = getShownMinute(moment.minute(), minutes);
  const minute = isTimeOffered(moment, hour, shown, bounds)
    ? shown
    : (minutes.find((offered) => isTimeOffered(moment, hour, offered, bounds)) ?? shown);
  return moment.hour(hour).minute(minute);
}
