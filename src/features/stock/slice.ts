/*
 * Holds the write-off draft, the list of stores and the flags of their requests. Edits by the user
 * mark the draft as touched, while INIT_STORE sets the store without doing so. A submission sets
 * isUnanswered as it starts, and only a refusal or a reset clears it, so a reply that never comes
 * leaves the draft marked.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { WriteOffDraft, WriteOffRow, WriteOffState } from './types';

const emptyDraft: WriteOffDraft = { storeId: null, comment: '', rows: [], touched: false, isUnanswered: false };

const initial: WriteOffState = {
  draft: emptyDraft,
  stores: [],
  storesLoaded: false,
  storesFetching: false,
  submitting: false,
};

const withDraft = (state: WriteOffState, fields: Partial<WriteOffDraft>): WriteOffState => ({
  ...state,
  draft: { ...state.draft, ...fields },
});

function put(rows: readonly WriteOffRow[], row: WriteOffRow): WriteOffRow[] {
  // A known product is replaced in place, so rows 5, 8 keep that order when 5 changes. The check
  // for a negative place matters, since with(-1, row) would overwrite the last row. Both branches
  // return a new array and leave the old state alone.
  const place = rows.findIndex(({ productId }) => productId === row.productId);
  return place < 0 ? [...rows, row] : rows.with(place, row);
}

export const writeOffReducer = createReducer(initial, {
  'WriteOff/SET_HEADER': (state, { payload }) => withDraft(state, { ...payload, touched: true }),
  'WriteOff/INIT_STORE': (state, { payload }) => withDraft(state, { storeId: payload }),
  'WriteOff/UPSERT_ROW': (state, { payload }) =>
    withDraft(state, { rows: put(state.draft.rows, payload), touched: true }),
  'WriteOff/REMOVE_ROW': (state, { payload }) =>
    withDraft(state, { rows: state.draft.rows.filter(({ productId }) => productId !== payload), touched: true }),
  'WriteOff/RESET': (state, { storeId }) => ({ ...state, draft: { ...emptyDraft, storeId }, submitting: false }),
  'WriteOff/STORES_REQUEST': (state) => withFields(state, { storesFetching: true }),
  'WriteOff/STORES_SUCCESS': (state, { payload }) =>
    withFields(state, { stores: payload, storesLoaded: true, storesFetching: false }),
  'WriteOff/STORES_FAIL': (state) => withFields(state, { storesFetching: false }),
  'WriteOff/SUBMIT_REQUEST': (state) => withDraft({ ...state, submitting: true }, { isUnanswered: true }),
  'WriteOff/SUBMIT_FAIL': (state, { isRefused }) =>
    withDraft({ ...state, submitting: false }, { isUnanswered: !isRefused }),
});
