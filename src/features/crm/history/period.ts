import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { ACTION_TIME_FORMAT } from '@/core/constants/formats';
import type { Period } from './salesOfClient';

export type HistoryPeriod = 'thisMonth' | 'previousMonth' | 'custom';

const between = (start: ConfigType, end: ConfigType): Period => ({
  startDate: dayjs(start).format(ACTION_TIME_FORMAT),
  endDate: dayjs(end).format(ACTION_TIME_FORMAT),
});

export function periodOf(chosen: 'thisMonth' | 'previousMonth', now = new Date()): Period {
  if (chosen === 'thisMonth') return between(dayjs(now).startOf('month'), now);
  const before = dayjs(now).subtract(1, 'month');
  return between(before.startOf('month'), before.endOf('month'));
}

/** Only days are picked: what was bought in the evening of the last one is part of it. */
export const boundOf = (bound: keyof Period, day: string): string =>
  (bound === 'startDate' ? dayjs(day).startOf('day') : dayjs(day).endOf('day')).format(ACTION_TIME_FORMAT);
