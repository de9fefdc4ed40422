/** What a till grants a printer before it counts as hung; a short paper still has to get there. */
const SHORTEST = 5000;
export const SHORTEST_FOR_PICTURE = 60_000;

/** A printer may swallow the last of it later than the line has carried it. */
const SPARE = 2000;

/** Milliseconds in which so many bytes have gone over a printer's serial line: ten bits each. */
export function printingTime(bytes: number, baud: number | null | undefined, shortest = SHORTEST): number {
  const bitsPerSecond = baud && baud > 0 && Number.isFinite(baud) ? baud : 9600;
  return Math.max(shortest, Math.ceil((bytes / (bitsPerSecond / 10)) * 1000 + SPARE));
}
