import dayjs from 'dayjs';
import { isRightToLeft } from '@/translations/direction';

/** When the data was loaded: the time of day, and the date unless it was today. */
export function loadTimeText(time: string | null, today: string, now: number): string {
  const moment = dayjs(time);
  if (!time || !moment.isValid()) return '';
  if (!moment.isSame(now, 'day')) return moment.format('HH:mm DD.MM.YYYY');
  return `${today}${isRightToLeft(today) ? '،' : ','} ${moment.format('HH:mm')}`;
}
