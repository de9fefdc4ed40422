import dayjs from 'dayjs';
import { DATE_FORMAT_FOR_API } from '@/core/constants/formats';

export const logFileName = (time: number): string => `log_${dayjs(time).format(DATE_FORMAT_FOR_API)}.txt`;

/** What the day's file is called once it has grown too long. */
export const fullLogFileName = (time: number): string => `log_${dayjs(time).format('YYYY-MM-DD_HH-mm-ss')}.txt`;

/** The day that a log file belongs to, as YYYY-MM-DD; nothing for files that aren't ours. */
export function dayOfLogFile(name: string): string | null {
  const day = /^log_(\d{4}-\d{2}-\d{2})(?=[_.])/.exec(name)?.[1];
  return day && dayjs(day).format(DATE_FORMAT_FOR_API) === day ? day : null;
}
