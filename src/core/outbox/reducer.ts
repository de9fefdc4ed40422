import type { Reducer } from '@/core/store/reducer';
import { createReducer, withFields } from '@/core/store/reducer';
import type { Completion } from './queue';
import { dequeue, enqueue } from './queue';
import type { OutboxState, QueuedAction } from './types';

const idle = { busy: false, sending: null, retryScheduled: false, retryCount: 0 };

const initial: OutboxState = { outbox: [], lastTransaction: 0, online: false, netInfo: null, ...idle };

const reduceStatus = createReducer(initial, {
  'Offline/STATUS_CHANGED': (state, { payload: { online, netInfo = state.netInfo } }) =>
    withFields(state, { online, netInfo }),
  'Offline/BUSY': (state, { payload: { busy, transaction = null } }) =>
    withFields(state, { busy, sending: busy ? transaction : null }),
  'Offline/SCHEDULE_RETRY': (state) => ({ ...state, retryScheduled: true, retryCount: state.retryCount + 1 }),
  'Offline/COMPLETE_RETRY': (state) => withFields(state, { retryScheduled: false }),
  'Offline/RESET_STATE': ({ online, netInfo }) => ({ ...initial, online, netInfo }),
  'persist/REHYDRATE': ({ online, netInfo }, { payload: { offline } }) => ({
    ...initial,
    outbox: offline?.outbox ?? [],
    lastTransaction: offline?.lastTransaction ?? 0,
    online,
    netInfo,
  }),
});

function queue(state: OutboxState, action: QueuedAction): OutboxState {
  const transaction = state.lastTransaction + 1;
  const { offline } = action.meta;
  const { commit, rollback } = offline;
  const numbered = {
    ...action,
    meta: {
      ...action.meta,
      transaction,
      offline: {
        ...offline,
        ...(commit && { commit: { ...commit, injectedTransaction: transaction } }),
        ...(rollback && { rollback: { ...rollback, injectedTransaction: transaction } }),
      },
    },
  };
  return { ...state, lastTransaction: transaction, outbox: enqueue(state.outbox, numbered, state.sending) };
}

export const outboxReducer: Reducer<OutboxState> = (before, action) => {
  const state = reduceStatus(before, action);
  if (action.meta?.completed) {
    return withFields(state, { outbox: dequeue(state.outbox, action as Completion), retryCount: 0 });
  }
  return action.meta?.offline ? queue(state, action as QueuedAction) : state;
};
