import { PosAction } from '@/core/constants/posActions';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { latest } from '@/core/utils/latest';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { mayStepIn } from '@/features/users/rules/rights';
import { selectLoginRules, selectUser } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import { selectActiveWaiter, selectSuperUser } from '../selectors';
import { applyUserLanguage } from './language';
import { askAboutPassword, isKnownPassword } from './password';
import { selectSuperUserWithRights } from './rights';

const attempts = perStore(latest);

/** Why the user isn't let in; nothing when the password is right. Without an answer the till judges by itself. */
const findRefusal =
  (user: PosUser, password: string): ThunkAction<Promise<string | null>> =>
  async (dispatch) => {
    const verdict = await dispatch(askAboutPassword(user, password));
    if (verdict === 'right') return null;
    if (verdict === 'wrong') return 'invalid credentials';
    if (verdict === 'notAsked') return 'Something went wrong.';
    return (await isKnownPassword(user, password)) ? null : 'login failed locally';
  };

/** A manager steps in over the waiter. The promise rejects with the reason when that fails. */
export const superUserLogin =
  (user: Pick<PosUser, 'vxUserId'>, password: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isLatest = attempts()();
    const waiterId = selectActiveWaiter(getState())?.vxUserId;
    dispatch({ type: 'Waiter/SELECT_SUPERUSER_REQUEST' });
    const known = selectUser(getState(), user.vxUserId);
    const isManager = known && mayStepIn(known, selectLoginRules(getState()));
    const refusal = isManager ? await dispatch(findRefusal(known, password)) : 'invalid user data';
    // A manager's rights never fall to the waiter who comes next.
    if (!isLatest() || selectActiveWaiter(getState())?.vxUserId !== waiterId) throw new Error('login given up');
    if (refusal) {
      dispatch({ type: 'Waiter/SELECT_SUPERUSER_FAIL' });
      throw new Error(refusal);
    }
    await dispatch(selectSuperUserWithRights(user));
  };

/** The dialog was left before the password was checked: nobody's rights change behind anybody's back. */
export const giveUpSuperUserLogin = (): ThunkAction => (dispatch, getState) => {
  if (!getState().waiter.fetching) return;
  attempts()();
  dispatch({ type: 'Waiter/SELECT_SUPERUSER_FAIL' });
};

export const exitSuperUser = (): ThunkAction => (dispatch, getState) => {
  const description = `SUPER USER LOGOUT vxUser: ${selectSuperUser(getState())?.vxUserId ?? ''}`;
  dispatch(addLog(composeLog(PosAction.superUserLogout, { description })));
  const waiter = selectActiveWaiter(getState());
  if (waiter) dispatch(applyUserLanguage(waiter.languageCode));
  dispatch({ type: 'Waiter/EXIT_SUPERUSER' });
};
