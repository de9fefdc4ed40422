import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { rightsOf } from '@/features/users/rules/rights';
import { selectLoginRules, selectUser } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import type { Waiter } from '../types';
import { applyUserLanguage } from './language';

/** The user as the back office describes them now, with the rights of their group; nobody without a group. */
const getWaiterUserWithRights =
  (user: Pick<PosUser, 'vxUserId'>): ThunkAction<Waiter | null> =>
  (_, getState) => {
    const known = selectUser(getState(), user.vxUserId);
    const userRights = known && rightsOf(known, selectLoginRules(getState()));
    return userRights ? { ...known, userRights } : null;
  };

/** Makes the user the waiter at this till, or gives the waiter their present rights. */
export const selectWaiterWithRights =
  (user: Pick<PosUser, 'vxUserId'>): ThunkAction =>
  (dispatch) => {
    const waiter = dispatch(getWaiterUserWithRights(user));
    if (!waiter) {
      dispatch({ type: 'Waiter/SELECT_FAIL' });
      return;
    }
    dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter });
    dispatch(applyUserLanguage(waiter.languageCode));
    dispatch(addLog(composeLog(PosAction.continueShift, { description: 'Shift continues' })));
  };

/** The same for the manager who steps in. The promise rejects when the user is unknown or has no group. */
export const selectSuperUserWithRights =
  (user: Pick<PosUser, 'vxUserId'>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const superUser = dispatch(getWaiterUserWithRights(user));
    if (!superUser) {
      dispatch({ type: 'Waiter/SELECT_SUPERUSER_FAIL' });
      throw new Error('invalid user data');
    }
    const description = `SUPER USER LOGIN vxUser: ${superUser.vxUserId}`;
    dispatch(addLog(composeLog(PosAction.superUserLogin, { description })));
    dispatch({ type: 'Waiter/SELECT_SUPERUSER_SUCCESS', superUser });
    dispatch(applyUserLanguage(superUser.languageCode));
  };
