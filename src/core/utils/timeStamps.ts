const SECOND = 1000;
const MINUTE = 60_000;

const offsetText = (minutes: number): string => {
  const size = Math.abs(minutes);
  const [hours, rest] = [Math.floor(size / 60), size % 60].map((part) => String(part).padStart(2, '0'));
  return `${minutes < 0 ? '-' : '+'}${hours}:${rest}`;
};

function localText(now: number, length: number): string {
  const offset = -new Date(now).getTimezoneOffset();
  return new Date(now + offset * MINUTE).toISOString().slice(0, length) + offsetText(offset);
}

/** Never a full second: by that one knows the times that came back without its parts. */
function thisMoment(): number {
  const now = Date.now();
  return now % SECOND === 0 ? now + 1 : now;
}

/**
 * The time stamp of records, in `ACTION_TIME_FORMAT`: "2026-12-31T18:00:00.123+02:00". Written here because every change
 * to a bill makes one, and a date library takes ten times as long.
 */
export const actionTime = (now: number = thisMoment()): string => localText(now, 23);

/** The same to the second, as bills are opened and closed. */
export const timeToSecond = (now: number = Date.now()): string => localText(now, 19);

/** Is `a` a later moment than `b`? They may be written with different offsets; without both of them nobody can tell. */
export const isLater = (a: string | null | undefined, b: string | null | undefined): boolean =>
  !!a && !!b && a !== b && Date.parse(a) > Date.parse(b);

/** `time` stands for no later moment than this: the back office may have kept it without the parts of its second. */
export function latestOf(time: string): number {
  const moment = Date.parse(time);
  return moment % SECOND === 0 ? moment + SECOND : moment;
}

/** Is `a` later, whatever parts of its second `b` has lost? */
export const isSurelyLater = (a: string | null | undefined, b: string | null | undefined): boolean =>
  !!a && !!b && isLater(a, b) && Date.parse(a) >= latestOf(b);

/**
 * The two stand for the same moment, to the parts of its second. In one that has lost them others may have changed something,
 * too.
 */
export const isVerySameTime = (a: string | null | undefined, b: string | null | undefined): boolean =>
  !!a && !!b && Date.parse(a) === Date.parse(b) && Date.parse(a) % SECOND !== 0;

/** Nobody can tell by the two times which one is later. */
export const mayBeSameTime = (a: string | null | undefined, b: string | null | undefined): boolean =>
  !!a && !!b && !isSurelyLater(a, b) && !isSurelyLater(b, a);
