import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import type { SalePoint } from '@/features/cashpoint/types';
import type { Invoice } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** The bill that this till has made, or asked to make, of the order. */
export const selectBillOfOrder = ({ invoices }: RootState, orderId: number): Invoice | undefined =>
  [...invoices.headers.values()].find(({ fromOrder }) => fromOrder === orderId);

const selectAwaitedIds = ({ invoices }: RootState): string =>
  [...invoices.headers.values()].flatMap(({ fromOrder, own }) => (own.awaitsOrder ? (fromOrder ?? []) : [])).join();

/** Orders whose acceptance was never answered: whatever the back office calls them, here they are still to be accepted. */
export const selectAwaitedOrders = createSelector(
  selectAwaitedIds,
  (ids): ReadonlySet<number> => new Set(ids === '' ? [] : ids.split(',').map(Number)),
);

const noPlaces: readonly SalePoint[] = [];

/** Whoever works in several sale points chooses whose orders to see. */
export const selectSalePointChoices = createSelector(
  ({ cashpoint }: RootState) => cashpoint.salePoints,
  ({ user }: RootState) => user.userSalePoints,
  (state: RootState) => selectCurrentUser(state).currentUser.vxUserId,
  (salePoints, userSalePoints, vxUserId): readonly SalePoint[] => {
    const own = vxUserId ? (userSalePoints[vxUserId] ?? []) : [];
    if (salePoints.length < 2 || own.length < 2) return noPlaces;
    const ids = new Set(own.map(({ salePointId }) => salePointId));
    return salePoints.filter(({ salePointId }) => ids.has(salePointId));
  },
);
