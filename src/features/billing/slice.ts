import { statusOf } from '@/core/api/errors';
import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import type { EndedBillsState } from './types';

const initial: EndedBillsState = { closedTwice: [], refusedVoids: {} };

/** What has still to be settled of bills that have left the till. */
export const endedBillsReducer = createReducer(initial, {
  'EndedBills/CLOSED_TWICE': (state, { invoiceNo }) =>
    state.closedTwice.includes(invoiceNo)
      ? state
      : withFields(state, { closedTwice: [...state.closedTwice, invoiceNo] }),
  // Any other failure is tried again.
  'EndedBills/VOID_FAILED': (state, { invoiceNo, rows, payload }) =>
    statusOf(payload) === 409
      ? withFields(state, { refusedVoids: { ...state.refusedVoids, [invoiceNo]: rows } })
      : state,
  'EndedBills/SETTLED': (state, { invoiceNo, question }) => {
    if (question === 'refusedVoids') {
      return withFields(state, { refusedVoids: removeKeys(state.refusedVoids, [invoiceNo]) });
    }
    return withFields(state, { closedTwice: state.closedTwice.filter((each) => each !== invoiceNo) });
  },
});
