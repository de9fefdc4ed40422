import type { ThunkAction } from '@/core/store/thunk';
import { selectActiveWaiter } from '../selectors';
import { selectSuperUserWithRights, selectWaiterWithRights } from './rights';
import { exitSuperUser } from './superUser';

/** After a data load: names, rights and language as the back office has them now. Who is gone there has to leave here. */
export const renewRights = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { activeWaiter, superUser } = getState().waiter;
  if (!activeWaiter) return;
  dispatch(selectWaiterWithRights(activeWaiter));
  if (!superUser || !selectActiveWaiter(getState())) return;
  await dispatch(selectSuperUserWithRights(superUser)).catch(() => dispatch(exitSuperUser()));
};
