import type { TableOnPlan } from '../types';

export const SIDES = ['top', 'right', 'bottom', 'left'] as const;
export type Side = (typeof SIDES)[number];

/** What a chair needs along its side. */
const ROOM = 20;
const HALF_MARK = 30;

export interface ChairsOfSide {
  side: Side;
  count: number;
  /** Where each chair begins; on a side that is too short for them one place for a mark that counts them. */
  places: readonly number[];
  isMark: boolean;
}

export function chairsOf(shape: TableOnPlan): ChairsOfSide[] {
  const { chairsTop = 0, chairsRight = 0, chairsBottom = 0, chairsLeft = 0, width, height } = shape;
  const counts = { top: chairsTop, right: chairsRight, bottom: chairsBottom, left: chairsLeft };
  return SIDES.flatMap((side) => {
    const count = counts[side];
    if (!(count > 0)) return [];
    const length = side === 'top' || side === 'bottom' ? width : height;
    const slot = length / count;
    if (slot < ROOM) return { side, count, places: [length / 2 - HALF_MARK], isMark: true };
    const places = Array.from({ length: count }, (_, at) => at * slot + slot / 2 - ROOM / 2);
    return { side, count, places, isMark: false };
  });
}
