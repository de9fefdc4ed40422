import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
import { translate } from '@/translations/translate';

// Brings the wording for English; the other languages have theirs.
dayjs.extend(relativeTime);

type Unit = 'dd' | 'hh' | 'mm';
type Wording = string | ((count: number, isAlone: boolean, unit: string, isAhead: boolean) => string);

const ONE = { dd: 'd', hh: 'h', mm: 'm' } as const;

function wordFor(count: number, several: Unit, isAhead: boolean): string {
  const words = dayjs.Ls[dayjs.locale()]?.relativeTime as unknown as Record<string, Wording>;
  // Only languages that work it out themselves have a word for one among those for several.
  const unit = count === 1 && typeof words[several] === 'string' ? ONE[several] : several;
  const wording = words[unit] as Wording;
  const text = typeof wording === 'function' ? wording(count, isAhead, unit, isAhead) : wording;
  return text.replace('%d', String(count));
}

/** How long ago, or how far ahead, a time is: "2 days 4 hours ago", or with `short` its largest part. */
export function TimeAgo(time: ConfigType, short = false): string {
  const now = dayjs();
  const isPast = now.isAfter(time);
  const minutes = Math.abs(now.diff(time, 'minute', true));
  const counts: [count: number, unit: Unit][] = [
    [Math.trunc(minutes / 1440), 'dd'],
    [Math.trunc(minutes / 60) % 24, 'hh'],
    [Math.ceil(minutes % 60), 'mm'],
  ];
  const parts = counts.filter(([count]) => count > 0).map(([count, unit]) => wordFor(count, unit, !isPast));
  const text = (short ? parts.slice(0, 1) : parts).join(' ');
  return isPast ? translate('labels.timeAgo', { time: text }) : text;
}
