import type { ThunkAction } from '@/core/store/thunk';
import { mayStepIn } from '@/features/users/rules/rights';
import { selectLoginRules, selectUser } from '@/features/users/selectors';
import { selectActiveWaiter } from '../selectors';
import { selectSuperUserWithRights, selectWaiterWithRights } from './rights';
import { exitSuperUser } from './superUser';

/** After a data load: names, rights and language as the back office has them now. Who is gone there has to leave here. */
export const renewRights = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { activeWaiter, superUser } = getState().waiter;
  if (!activeWaiter) return;
  dispatch(selectWaiterWithRights(activeWaiter));
  if (!superUser || !selectActiveWaiter(getState())) return;
  const manager = selectUser(getState(), superUser.vxUserId);
  // Whoever is no manager any more would keep the till open for things that the waiter may not do.
  if (manager && mayStepIn(manager, selectLoginRules(getState()))) await dispatch(selectSuperUserWithRights(manager));
  else dispatch(exitSuperUser());
};
