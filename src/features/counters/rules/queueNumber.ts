import { timeOfDay } from '@/core/utils/wallClock';
import type { SettingValue } from '@/features/config/settings';
import type { CountersState } from '../types';

const END = 999;

const write = (prefix: string, number: number): string => `${prefix}${String(number).padStart(3, '0')}`;

/** Today at the time when the shop's day begins; an unreadable time counts as midnight. */
export function dayStart(time: string | null | undefined, now: Date): Date {
  const minute = timeOfDay(time) ?? 0;
  return new Date(now.getFullYear(), now.getMonth(), now.getDate(), Math.floor(minute / 60), minute % 60);
}

export interface NextQueueNumber {
  queueNo: string;
  /** The numbers begin anew with this one. */
  startsAgain: boolean;
}

/** The number that a guest without a table is called by. They begin anew each day, and after 998. */
export function nextQueueNumber(
  { queueNo, lastQueueNoReset }: Pick<CountersState, 'queueNo' | 'lastQueueNoReset'>,
  { prefix, first: wanted }: SettingValue<'useQueueNumbers'>,
  opening: Date,
  now: Date,
): NextQueueNumber {
  const first = wanted > 0 && wanted < END ? wanted : 1;
  const next = Math.max(Number(queueNo.slice(-3)) + 1 || 1, first);
  const isNewDay = !!lastQueueNoReset && Date.parse(lastQueueNoReset) < opening.getTime() && now > opening;
  const startsAgain = isNewDay || next >= END;
  return { queueNo: write(prefix, startsAgain ? first : next), startsAgain };
}
