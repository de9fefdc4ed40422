import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { DATE_TIME_FORMAT, TIME_FORMAT } from '@/core/constants/formats';

/** The back office takes the shop's own clock, without an offset. */
export const PAUSE_API_DATE_TIME_FORMAT = 'YYYY-MM-DDTHH:mm:ss';

export const QUICK_PAUSE_MINUTES = [5, 10, 15, 20, 30, 60, 120] as const;
export const PAUSE_MINUTE_INTERVAL = 5;
export const LONGEST_PAUSE_MINUTES = 1440;

/** The time alone today; empty when there is none. */
export function formatPauseEnd(value: ConfigType): string {
  const end = dayjs(value || Number.NaN);
  if (!end.isValid()) return '';
  return end.format(end.isSame(dayjs(), 'day') ? TIME_FORMAT : DATE_TIME_FORMAT);
}
