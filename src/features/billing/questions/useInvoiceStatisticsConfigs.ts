import { shallowEqual } from 'react-redux';
import { useSelector } from '@/core/store/hooks';
import type { AskedWhen } from '@/features/statistics/rules/questions';
import { questionsAsked } from '@/features/statistics/rules/questions';
import type { EnabledStatistic } from '@/features/statistics/types';

/** What the shop asks about a bill at that moment. */
export const useInvoiceStatisticsConfigs = (when: AskedWhen): EnabledStatistic[] =>
  useSelector(({ statistics }) => questionsAsked(statistics.enabledConfigs, when), shallowEqual);
