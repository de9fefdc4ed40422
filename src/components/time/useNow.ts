import { useSyncExternalStore } from 'react';
import { CommonInterval } from './commonInterval';

const HALF_A_MINUTE = 30_000;

/** The time, and every half a minute a new one: for what says how long something has been waiting. */
export function useNow(): number {
  useSyncExternalStore(CommonInterval.subscribe, () => Math.floor(Date.now() / HALF_A_MINUTE));
  return Date.now();
}
