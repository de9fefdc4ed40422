import { onActions } from '@/core/store/middleware';

/** Whoever queues something doesn't wait for the next try of what failed before. */
export const offlineQueueMiddleware = onActions((action, next, { dispatch, getState }) => {
  if (action.meta?.offline && getState().offline.retryScheduled) dispatch({ type: 'Offline/COMPLETE_RETRY' });
  return next(action);
});
