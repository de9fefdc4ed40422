import dayjs from 'dayjs';

/** Empty where there is none. */
export function momentText(time: string | null | undefined): string {
  const moment = dayjs(time ?? '');
  return moment.isValid() ? moment.format('DD.MM.YYYY HH:mm') : '';
}
