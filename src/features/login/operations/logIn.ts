import { PosAction } from '@/core/constants/posActions';
import { selectAreDataAway } from '@/core/store/heldData';
import { perStore } from '@/core/store/holder';
import { restored } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { latest } from '@/core/utils/latest';
import { takeBackRefusal, tellRefusal } from '@/features/auth/operations/refusal';
import { withoutShift } from '@/features/devices/readers/keys';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { posShiftEndSummaryClose } from '@/features/shifts/actions';
import { mayLogIn } from '@/features/users/rules/rights';
import { selectLoginRules, selectUser, selectUsers } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import { loginAsManager } from '@/features/waiter/actions';
import { askAboutPassword, isKnownPassword } from '@/features/waiter/operations/password';
import { selectWaiterWithRights } from '@/features/waiter/operations/rights';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';

const NOT_ALLOWED = 'labels.waiter.loginNotAllowed';

/** Whoever goes back while a password is being checked, and logs in as somebody else, stays that one. */
const attempts = perStore(latest);

/** While all data are loaded anew there is nothing to sell, and that is the reason, whatever else is the matter. */
const refuse =
  (reason: PlainTranslationKey): ThunkAction =>
  (dispatch, getState) => {
    tellRefusal({ key: selectAreDataAway(getState()) ? 'labels.loadingAppData' : reason });
    dispatch({ type: 'Waiter/SELECT_FAIL' });
  };

/** By today's data: who picks from a list may hold a record of last week. */
function findAllowed(state: RootState, user: Pick<PosUser, 'vxUserId'> | null | undefined): PosUser | undefined {
  const known = selectUser(state, user?.vxUserId);
  return known && mayLogIn(known, selectLoginRules(state)) ? known : undefined;
}

/** Tells at once who may not log in any more, before a password is typed. */
export const checkMayLogIn =
  (user: PosUser): ThunkAction<boolean> =>
  (dispatch, getState) => {
    const isAllowed = findAllowed(getState(), user) !== undefined;
    if (!isAllowed) dispatch(refuse(NOT_ALLOWED));
    return isAllowed;
  };

const startWork =
  ({ vxUserId }: PosUser, description: string, asManager = false): ThunkAction =>
  (dispatch, getState) => {
    if (selectAreDataAway(getState())) {
      dispatch(refuse(NOT_ALLOWED));
      return;
    }
    dispatch(selectWaiterWithRights({ vxUserId }));
    if (selectActiveWaiter(getState())?.vxUserId !== vxUserId) {
      tellRefusal({ key: NOT_ALLOWED });
      return;
    }
    // The sums of the last shift have been read. As long as they are shown, nobody is asked to start the next one.
    dispatch(posShiftEndSummaryClose());
    dispatch(addLog(composeLog(PosAction.logIn, { description, vxUserId })));
    if (asManager) dispatch(loginAsManager());
  };

/**
 * Logs a waiter in by password. The back office is asked only when the till's own copy disagrees: the password may have
 * been changed since the last data load.
 */
export const selectWaiter =
  (
    user: Pick<PosUser, 'vxUserId'> | null | undefined,
    password: string,
    asManager = false,
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isLatest = attempts()();
    dispatch(takeBackRefusal());
    dispatch({ type: 'Waiter/SELECT_REQUEST' });
    const known = findAllowed(getState(), user);
    if (!known) {
      dispatch(refuse(NOT_ALLOWED));
      return;
    }
    const isRight =
      (await isKnownPassword(known, password)) ||
      (getState().offline.online && (await dispatch(askAboutPassword(known, password))) === 'right');
    await restored();
    if (!isLatest()) return;
    dispatch(isRight ? startWork(known, 'Log in', asManager) : refuse('labels.loginFailed'));
  };

/** The user went back before the password was checked. */
export const giveUpLogin = (): ThunkAction => (dispatch, getState) => {
  if (!getState().waiter.fetching) return;
  attempts()();
  dispatch({ type: 'Waiter/SELECT_FAIL' });
};

/** The card stands for the password. One that has passed on to somebody else is that one's. */
export const handleCardLogIn =
  (code: string): ThunkAction =>
  (dispatch, getState) => {
    // A card that is still held to the reader is read again, and whoever it is works here already.
    if (getState().waiter.fetching || selectActiveWaiter(getState())) return;
    dispatch(takeBackRefusal());
    dispatch({ type: 'Waiter/SELECT_REQUEST' });
    const rules = selectLoginRules(getState());
    const holders = selectUsers(getState()).filter(({ card }) => card && withoutShift(card) === withoutShift(code));
    const user = holders.find((holder) => mayLogIn(holder, rules));
    if (user) dispatch(startWork(user, 'Log in by card'));
    else dispatch(refuse(holders.length > 0 ? NOT_ALLOWED : 'labels.waiter.noUserWithCardFound'));
  };
