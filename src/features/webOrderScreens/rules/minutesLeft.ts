const MINUTE = 60_000;

/** Begun minutes count; below 0 once the time has passed. An order without a time is due now. */
export function minutesLeft(time: string | null | undefined, now: number): number {
  const left = Math.ceil(((Date.parse(time ?? '') || now) - now) / MINUTE);
  return left === 0 ? 0 : left;
}
