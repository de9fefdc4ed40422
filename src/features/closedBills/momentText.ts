import dayjs from 'dayjs';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';

/** Empty where there is none. */
export function momentText(time: string | null | undefined): string {
  const moment = dayjs(time ?? '');
  return moment.isValid() ? moment.format(DATE_TIME_FORMAT) : '';
}
