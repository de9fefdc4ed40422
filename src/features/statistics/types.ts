import type { PosConfigEntry } from '@/features/config/types';

/** One of the shop's own questions to be answered with a sale. */
export interface StatisticsConfigEntry {
  statisticsNumber: 1 | 2;
  /** The question. */
  statisticsName: string;
  /** The answers to choose from. */
  statisticValues: string[];
}

/** A question that is asked with each bill, before or after the order; `textValue` is how the shop puts it. */
export interface EnabledStatistic extends PosConfigEntry {
  keyword: string;
  /** The answers to choose from; the number of guests has none. */
  values?: readonly string[];
  isBefore?: boolean;
}

export interface StatisticsState {
  enabledConfigs: readonly EnabledStatistic[];
}

declare module '@/core/store/state' {
  interface RootState {
    statistics: StatisticsState;
  }
}

declare module '@/core/store/actions' {
  interface Actions {
    LOAD_STATISTICS_CONFIG_REQUEST: object;
    LOAD_STATISTICS_CONFIG_SUCCESS: object;
    LOAD_STATISTICS_CONFIG_FAIL: { error: 'error' };
  }
}
