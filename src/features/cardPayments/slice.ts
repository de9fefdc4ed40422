import { createReducer, withFields } from '@/core/store/reducer';
import type { CardPaymentsState } from './types';

const initial: CardPaymentsState = { hasPending: false, booked: [] };

/** A terminal that says nothing for longer has given up. */
const KNOWN = 20;

export const cardPaymentsReducer = createReducer(initial, {
  'CardPayments/PENDING': (state, { hasPending }) => withFields(state, { hasPending }),
  'CardPayments/BOOKED': (state, { startTime }) =>
    withFields(state, { booked: [...state.booked, startTime].slice(-KNOWN) }),
});
