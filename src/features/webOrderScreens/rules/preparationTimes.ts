import type { WebOrder } from '@/features/webOrders/types';
import { minutesLeft } from './minutesLeft';

const MINUTE = 60_000;
const USUAL = [5, 10, 15, 20, 25, 30, 35, 40, 50];

/** Later than this the platform takes no promise. */
export const latestTime = ({ added, prepTimeMax }: WebOrder): number | null =>
  prepTimeMax ? Date.parse(added) + prepTimeMax * MINUTE : null;

/** The minutes that can be promised from now on, with those that are left. */
export function minuteChoices(order: WebOrder, now: number): number[] {
  const latest = latestTime(order) ?? Number.POSITIVE_INFINITY;
  const allowed = USUAL.filter((minutes) => now + minutes * MINUTE <= latest);
  return [...new Set([...allowed, minutesLeft(order.deliveryTime, now)])].toSorted((a, b) => a - b);
}
