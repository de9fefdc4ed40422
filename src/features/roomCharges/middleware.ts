import { onActions } from '@/core/store/middleware';
import { selectIsRestoring } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import { settleLateCharges } from './operations/lateCharges';

const hasOpenCharges = ({ hotel }: RootState): boolean => Object.keys(hotel.unconfirmedTransfers).length > 0;

/** What may tell how an open charge has ended. */
const hasNews = (before: RootState, after: RootState): boolean =>
  before.invoices.headers !== after.invoices.headers ||
  before.hotel.unconfirmedTransfers !== after.hotel.unconfirmedTransfers ||
  before.payment.root.roomChargePending !== after.payment.root.roomChargePending ||
  before.waiter.activeWaiter !== after.waiter.activeWaiter ||
  before.session.waiting !== after.session.waiting;

/** A room charge that had no answer is settled as soon as its bill tells more, whatever screen is open. */
export const roomChargesMiddleware = onActions((action, next, { dispatch, getState }) => {
  const before = getState();
  const result = next(action);
  const after = getState();
  if (hasOpenCharges(after) && !selectIsRestoring(after) && hasNews(before, after)) dispatch(settleLateCharges());
  return result;
});
