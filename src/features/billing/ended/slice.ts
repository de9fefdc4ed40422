import { statusOf } from '@/core/api/errors';
import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import type { Invoice } from '@/features/invoice/types';
import type { EndedBillsState } from './types';

const initial: EndedBillsState = {
  closedTwice: [],
  returnedAtEnd: [],
  paidTooMuch: [],
  refusedVoids: {},
  tooLate: {},
  mergedAway: {},
  leftBehind: {},
};

/** Nobody speaks of a bill for long after its end. */
const RECENT = 50;

const notePaidTooMuch = (state: EndedBillsState, { invoiceNo, sum }: { invoiceNo: number; sum: number }) =>
  withFields(state, { paidTooMuch: [...state.paidTooMuch.slice(1 - RECENT), [invoiceNo, sum]] });

function noteOverpaid(
  state: EndedBillsState,
  { isInvoiceClosed, sent }: { isInvoiceClosed: boolean; sent: Invoice },
): EndedBillsState {
  const { invoiceNo, own } = sent;
  if (!isInvoiceClosed || !own.overpaid) return state;
  return notePaidTooMuch(state, { invoiceNo, sum: own.overpaid });
}

/** What has still to be settled of bills that have left the till. */
export const endedBillsReducer = createReducer(initial, {
  'EndedBills/CLOSED_TWICE': (state, { invoiceNos, leftBehind }) =>
    withFields(state, {
      closedTwice: [...new Set([...state.closedTwice, ...invoiceNos])],
      leftBehind: { ...state.leftBehind, ...leftBehind },
    }),
  'EndedBills/RETURNED_AT_END': (state, { invoiceNo }) =>
    withFields(state, {
      closedTwice: [...new Set([...state.closedTwice, invoiceNo])],
      returnedAtEnd: [...new Set([...state.returnedAtEnd, invoiceNo])],
    }),
  'EndedBills/PAID_TOO_MUCH': notePaidTooMuch,
  'Invoice/SUBMIT_SUCCESS': noteOverpaid,
  'Invoice/UPDATE_SUCCESS': noteOverpaid,
  'EndedBills/LEFT_BEHIND': (state, { leftBehind }) =>
    withFields(state, { leftBehind: { ...state.leftBehind, ...leftBehind } }),
  // Any other failure is tried again.
  'EndedBills/VOID_FAILED': (state, { invoiceNo, rows, payload }) =>
    statusOf(payload) === 409
      ? withFields(state, { refusedVoids: { ...state.refusedVoids, [invoiceNo]: rows } })
      : state,
  'EndedBills/TOO_LATE': (state, { header, rows }) => {
    const before = state.tooLate[header.invoiceNo]?.rows ?? [];
    return withFields(state, {
      tooLate: { ...state.tooLate, [header.invoiceNo]: { header, rows: [...before, ...rows] } },
    });
  },
  'EndedBills/MERGED_AWAY': (state, { merged }) => {
    const { invoiceNo } = merged.header;
    const before = state.mergedAway[invoiceNo];
    const rows = [...(before?.rows ?? []), ...merged.rows];
    const unclear = [...(before?.unclear ?? []), ...merged.unclear];
    return withFields(state, { mergedAway: { ...state.mergedAway, [invoiceNo]: { ...merged, rows, unclear } } });
  },
  'EndedBills/SETTLED': (state, { invoiceNo, question }) =>
    question === 'closedTwice'
      ? withFields(state, {
          closedTwice: state.closedTwice.filter((each) => each !== invoiceNo),
          returnedAtEnd: state.returnedAtEnd.filter((each) => each !== invoiceNo),
        })
      : withFields(state, { [question]: removeKeys<object>(state[question], [invoiceNo]) }),
});
