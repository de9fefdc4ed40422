import { createReducer, withFields } from '@/core/store/reducer';
import type { TopUpsState } from './types';

const initial: TopUpsState = { last: null };

export const topUpsReducer = createReducer(initial, {
  'TopUps/TAKEN': (state, { topUp }) => withFields(state, { last: topUp }),
});
