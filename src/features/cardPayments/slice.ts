import { createReducer, withFields } from '@/core/store/reducer';
import type { CardPaymentsState } from './types';

const initial: CardPaymentsState = { hasPending: false };

export const cardPaymentsReducer = createReducer(initial, {
  'CardPayments/PENDING': (state, { hasPending }) => withFields(state, { hasPending }),
});
