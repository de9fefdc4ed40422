import dayjs from 'dayjs';
import type { HistoryQuery } from '@/features/billing/reversal/types';

/** What the history is asked for, with the names that stand in its filter. */
export interface HistoryFilter extends Omit<HistoryQuery, 'vxUserId' | 'pageNumber' | 'pageSize'> {
  searchWord: string;
  clientName: string;
  transferClientName: string;
}

const DAY = 'YYYY-MM-DD';
const DAYS_BACK = 30;

export const lastMonth = (): HistoryFilter => ({
  startDate: dayjs().subtract(DAYS_BACK, 'day').format(DAY),
  endDate: dayjs().format(DAY),
  searchWord: '',
  clientCardId: null,
  clientName: '',
  transferClientId: null,
  transferClientName: '',
  showAllSalePoints: false,
});

/** A period that would end before it begins shrinks to the day that was chosen. */
export function withDay(filter: HistoryFilter, end: 'startDate' | 'endDate', time: string): HistoryFilter {
  const day = dayjs(time).format(DAY);
  const moved = { ...filter, [end]: day };
  return moved.startDate > moved.endDate ? { ...filter, startDate: day, endDate: day } : moved;
}

/** The period always counts, so it isn't told. */
export const activeFilters = ({ searchWord, clientCardId, transferClientId }: HistoryFilter): number =>
  [searchWord, clientCardId, transferClientId].filter(Boolean).length;
