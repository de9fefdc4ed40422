/*
 * Keeps the one visit whose registration is still open; a new one replaces it, an answer clears
 * it.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { VisitsState } from './types';

const initial: VisitsState = { unanswered: null };

export const visitsReducer = createReducer(initial, {
  'Visits/ASKED': (state, { visit }) => withFields(state, { unanswered: visit }),
  'Visits/ANSWERED': (state) => withFields(state, { unanswered: null }),
});
