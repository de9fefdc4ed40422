import type { QueuedAction } from '@/core/outbox/types';
import type { ThunkAction } from '@/core/store/thunk';

/** Puts a mended write in the place of the queued one with that number, and has the outbox try it at once. */
export const editQueueItem =
  (transactionId?: number | null, action?: QueuedAction | null): ThunkAction =>
  (dispatch, getState) => {
    if (!transactionId || !action || Object.keys(action).length === 0) return;
    dispatch({ type: 'Support/EDIT_ITEM_IN_QUEUE', meta: { offline: { effect: { transactionId, action } } } });
    if (!getState().offline.online) dispatch({ type: 'Offline/SEND' });
  };
