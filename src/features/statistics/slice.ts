/*
 * Keeps the questions that are switched on, worked out anew from each loaded configuration;
 * without statisticsConfig only those about the number of guests can remain, as the others need
 * answers to choose from.
 */
import { createReducer } from '@/core/store/reducer';
import { enabledQuestions } from './rules/questions';
import type { StatisticsConfigEntry, StatisticsState } from './types';

const initial: StatisticsState = { enabledConfigs: [] };

/** What the shop wants to know with each bill. */
export const statisticsReducer = createReducer(initial, {
  LOAD_POS_CONFIG_V2_SUCCESS: (_state, { data, statisticsConfig }) => ({
    enabledConfigs: enabledQuestions(data, (statisticsConfig ?? []) as StatisticsConfigEntry[]),
  }),
  WIPE_config: () => initial,
});
