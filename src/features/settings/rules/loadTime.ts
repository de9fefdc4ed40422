import dayjs from 'dayjs';

/** When the data was loaded: the time of day, and the date unless it was today. */
export function loadTimeText(time: string | null, today: string, now: number): string {
  const moment = dayjs(time);
  if (!time || !moment.isValid()) return '';
  return moment.isSame(now, 'day') ? `${today}, ${moment.format('HH:mm')}` : moment.format('HH:mm DD.MM.YYYY');
}
