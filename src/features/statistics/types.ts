/** One of the shop's own questions to be answered with a sale. */
export interface StatisticsConfigEntry {
  statisticsNumber: 1 | 2;
  /** The question. */
  statisticsName: string;
  /** The answers to choose from. */
  statisticValues: string[];
}

declare module '@/core/store/actions' {
  interface Actions {
    LOAD_STATISTICS_CONFIG_REQUEST: object;
    LOAD_STATISTICS_CONFIG_SUCCESS: object;
    LOAD_STATISTICS_CONFIG_FAIL: { error: 'error' };
  }
}
