/** A list by time, the latest first. What has no readable time is the oldest; equal times stay as they were. */
export function newestFirst<T>(list: readonly T[], timeOf: (item: T) => string | null | undefined): T[] {
  return list
    .map((item) => ({ item, time: Date.parse(timeOf(item) ?? '') || Number.NEGATIVE_INFINITY }))
    .sort((a, b) => (a.time === b.time ? 0 : b.time > a.time ? 1 : -1))
    .map(({ item }) => item);
}

/** Is `a` a later moment than `b`? What has no readable time is earlier than everything else. */
export const isNewer = (a: string | null | undefined, b: string | null | undefined): boolean =>
  (Date.parse(a ?? '') || Number.NEGATIVE_INFINITY) > (Date.parse(b ?? '') || Number.NEGATIVE_INFINITY);
