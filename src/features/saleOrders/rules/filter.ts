import dayjs from 'dayjs';
import { SaleOrderPeriodType } from '@/core/constants/enums';
import type { SaleOrderFilter } from '../types';

const DAYS_BACK = 5;

/** Orders are looked up some days after they were written, but what is delivered today is wanted today. */
export function periodOf(periodType: number, now: number): Pick<SaleOrderFilter, 'periodStart' | 'periodEnd'> {
  const today = dayjs(now).startOf('day');
  const start = periodType === SaleOrderPeriodType.byDeliveryDate ? today : today.subtract(DAYS_BACK, 'day');
  return { periodStart: start.format(), periodEnd: today.endOf('day').format() };
}

export const withPeriodType = (filter: SaleOrderFilter, periodType: number, now: number): SaleOrderFilter => ({
  ...filter,
  ...periodOf(periodType, now),
  periodType,
});
