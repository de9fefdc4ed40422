/** A moment as the clock on the wall shows it. */
export interface WallClock {
  /** Year, month and day in one number: 20261231. */
  day: number;
  minute: number;
  /** 1 Monday to 7 Sunday. */
  weekday: number;
}

export const wallClock = (moment: Date): WallClock => ({
  day: moment.getFullYear() * 10_000 + (moment.getMonth() + 1) * 100 + moment.getDate(),
  minute: moment.getHours() * 60 + moment.getMinutes(),
  weekday: moment.getDay() || 7,
});

/** The date part of a text that the back office sends, read as it stands; null when it isn't there. */
export function dayOf(text: string | null | undefined): number | null {
  const parts = text && /^(\d{4})-(\d\d)-(\d\d)/.exec(text);
  return parts ? Number(parts[1]) * 10_000 + Number(parts[2]) * 100 + Number(parts[3]) : null;
}

const DAY = 24 * 60;

/** A time at which something happens each day, in minutes; null when it isn't one. */
export function timeOfDay(text: string | null | undefined): number | null {
  const minute = minuteOf(text);
  return minute !== null && minute < DAY ? minute : null;
}

/** When the clock shows that time next; without a time, as late tomorrow as it is now. */
export function nextTimeOfDay(text: string | null | undefined, now: Date): Date {
  const minute = timeOfDay(text);
  const on = (day: number): Date =>
    minute === null
      ? new Date(now.getFullYear(), now.getMonth(), day, now.getHours(), now.getMinutes(), now.getSeconds())
      : new Date(now.getFullYear(), now.getMonth(), day, Math.floor(minute / 60), minute % 60);
  const today = on(now.getDate());
  return minute === null || today < now ? on(now.getDate() + 1) : today;
}

/** The clock part ("…T22:30" or "22:30") in minutes since midnight; null when it isn't there. */
export function minuteOf(text: string | null | undefined): number | null {
  const parts = text && /(?:^|[T ])(\d\d?):(\d\d)/.exec(text);
  return parts ? Number(parts[1]) * 60 + Number(parts[2]) : null;
}
