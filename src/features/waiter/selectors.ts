import { createSelector } from 'reselect';
import { emptyObj } from '@/core/constants/empty';
import type { RootState } from '@/core/store/state';
import type { UserRights } from '@/features/users/types';
import type { Waiter } from './types';

/** Whoever logged in: sales, shifts and bills are theirs, also while a manager has stepped in. */
export const selectActiveWaiter = (state: RootState): Waiter | null => state.waiter.activeWaiter;

export const selectSuperUser = (state: RootState): Waiter | null => state.waiter.superUser;

/** What may be done at the till now. A manager's rights replace the waiter's, they don't add to them. */
export const selectRights = (state: RootState): UserRights =>
  (selectSuperUser(state) ?? selectActiveWaiter(state))?.userRights ?? emptyObj;

export interface CurrentUser {
  vxUser: Waiter | null;
  superUser: Waiter | null;
  /** The manager who has stepped in, else the waiter. */
  currentUser: Partial<Waiter>;
  userRights: UserRights;
}

/** The same record as long as nobody comes or goes. */
export const selectCurrentUser = createSelector(
  selectActiveWaiter,
  selectSuperUser,
  selectRights,
  (vxUser, superUser, userRights): CurrentUser => ({
    vxUser,
    superUser,
    currentUser: superUser ?? vxUser ?? emptyObj,
    userRights,
  }),
);
