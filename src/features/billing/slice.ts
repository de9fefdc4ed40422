import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import type { EndedBillsState } from './types';

const initial: EndedBillsState = { closedTwice: [], failedVoids: {} };

/** What has still to be settled of bills that have left the till. */
export const endedBillsReducer = createReducer(initial, {
  'EndedBills/CLOSED_TWICE': (state, { invoiceNo }) =>
    state.closedTwice.includes(invoiceNo)
      ? state
      : withFields(state, { closedTwice: [...state.closedTwice, invoiceNo] }),
  'EndedBills/VOID_FAILED': (state, { invoiceNo, rows }) =>
    withFields(state, { failedVoids: { ...state.failedVoids, [invoiceNo]: rows } }),
  'EndedBills/SETTLED': (state, { invoiceNo, question }) => {
    if (question === 'failedVoids') {
      return withFields(state, { failedVoids: removeKeys(state.failedVoids, [invoiceNo]) });
    }
    return withFields(state, { closedTwice: state.closedTwice.filter((each) => each !== invoiceNo) });
  },
});
