import dayjs from 'dayjs';
import { translate } from '@/translations/translate';

export function elapsedText(time: string | null | undefined, now: number): string {
  if (!time) return '';
  const all = dayjs(now).diff(time, 'minute');
  const minutes = `${all < 60 ? all : all % 60} ${translate('labels.kds.minutesAbbreviation')}`;
  return all < 60 ? minutes : `${Math.floor(all / 60)} ${translate('labels.kds.hoursAbbreviation')} ${minutes}`;
}

export function clockText(time: string | null | undefined): string {
  const moment = dayjs(time ?? '');
  return moment.isValid() ? moment.format('HH:mm') : '-';
}
