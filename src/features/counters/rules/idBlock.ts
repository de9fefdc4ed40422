/** One of the blocks from which a cashpoint gives out ids: it starts again before its end, where an id may be in use. */
export interface IdBlock {
  size: number;
  /** Kept back at the end of the block. */
  safeZone: number;
}

/** The next id to give out when the counter stands there. */
export const nextInBlock = (counter: number, cashpointId: number, { size, safeZone }: IdBlock): number =>
  counter > (cashpointId + 1) * size - safeZone ? cashpointId * size : counter;

/** Without a counter the ids in use tell where to go on. */
export function firstFreeId(used: Iterable<number>, cashpointId: number, { size }: IdBlock): number {
  const start = cashpointId * size;
  let next = start;
  for (const id of used) if (id >= next && id < start + size) next = id + 1;
  return next < start + size ? next : start;
}
