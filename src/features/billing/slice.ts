import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import type { EndedBillsState } from './types';

const initial: EndedBillsState = { closedTwice: [], sentWithVoid: {} };

/** What has still to be settled of bills that have left the till. */
export const endedBillsReducer = createReducer(initial, {
  'EndedBills/CLOSED_TWICE': (state, { invoiceNo }) =>
    state.closedTwice.includes(invoiceNo)
      ? state
      : withFields(state, { closedTwice: [...state.closedTwice, invoiceNo] }),
  'EndedBills/SENDING_WITH_VOID': (state, { invoiceNo, rows }) =>
    withFields(state, { sentWithVoid: { ...state.sentWithVoid, [invoiceNo]: rows } }),
  'EndedBills/SETTLED': (state, { invoiceNo, question }) => {
    if (question === 'sentWithVoid') {
      return withFields(state, { sentWithVoid: removeKeys(state.sentWithVoid, [invoiceNo]) });
    }
    return withFields(state, { closedTwice: state.closedTwice.filter((each) => each !== invoiceNo) });
  },
});
