import { onActions } from '@/core/store/middleware';
import { selectIsRestoring } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import { settleEndedBills } from './operations/settleCharges';

/** What may tell that a bill has ended elsewhere. */
const hasNews = (before: RootState, after: RootState): boolean =>
  before.invoices.headers !== after.invoices.headers ||
  before.waiter.activeWaiter !== after.waiter.activeWaiter ||
  before.session.waiting !== after.session.waiting;

/** A card may have been charged for a bill that nobody opens here any more. */
export const giftoMiddleware = onActions((action, next, { dispatch, getState }) => {
  const before = getState();
  const result = next(action);
  const after = getState();
  const isOpen = Object.keys(after.gifto.unconfirmedAttempts).length > 0;
  if (isOpen && !selectIsRestoring(after) && hasNews(before, after)) dispatch(settleEndedBills());
  return result;
});
