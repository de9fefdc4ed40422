import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { translate } from '@/translations/translate';

/** How long ago, or how far ahead, a time is: "2 d 4 h ago", or with `short` its largest part. */
export function TimeAgo(time: ConfigType, short = false): string {
  const now = dayjs();
  const passed = Math.abs(now.diff(time, 'minute', true));
  const all = Math.ceil(passed);
  const days = Math.trunc(all / 1440);
  // Only a whole hour is one: the minute before it is the sixtieth.
  const hours = passed < 60 ? 0 : Math.trunc(all / 60) % 24;
  const minutes = passed < 60 ? all : all % 60;
  const parts = [
    days && translate('labels.nDays', { days }),
    hours && translate('labels.posPause.nHours', { hours }),
    minutes && translate('labels.nMinutes', { minutes }),
  ].filter(Boolean);
  const text = (short ? parts.slice(0, 1) : parts).join(' ');
  return now.isAfter(time) ? translate('labels.timeAgo', { time: text }) : text;
}
