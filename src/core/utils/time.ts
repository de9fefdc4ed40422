import dayjs from 'dayjs';
import type { PosConfigEntry } from '@/features/config/types';
import { getPosConfig } from './config';

export const sleep = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => {
    setTimeout(resolve, milliseconds);
  });

/** Minutes since midnight. */
export const getTime = (time: { hours: () => number; minutes: () => number } | Date): number =>
  time instanceof Date ? time.getHours() * 60 + time.getMinutes() : time.hours() * 60 + time.minutes();

/** Today at the time when the shop's business day begins. */
export function getDayStartTime(posConfig: readonly PosConfigEntry[]): Date {
  const [hours = 0, minutes = 0] = (getPosConfig(posConfig, 'dayStart').textValue || '00:00').split(':').map(Number);
  return dayjs().startOf('day').hour(hours).minute(minutes).toDate();
}
