import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { roundMoney } from '@/core/utils/numbers';
import { actionTime } from '@/core/utils/timeStamps';
import { setting } from '@/features/config/settings';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { posShiftEndSummaryClose, saveLastPOSShiftCash } from '../actions';
import { shiftChange } from '../rules/changes';
import { expectedCash } from '../rules/figures';
import { selectPosShift, selectWaiterShift } from '../selectors';
import type { ShiftRecord } from '../types';
import { handleCloseShift } from './handleCloseShift';

/** The shop switches the sums after a shift on for the till and for its waiters apart. */
const showsSums = (state: RootState, isPosShift: boolean): boolean =>
  setting(state, isPosShift ? 'enablePosShiftEndSum' : 'enableShiftEndSums');

const openShift = (state: RootState, isPosShift: boolean): ShiftRecord | undefined =>
  isPosShift ? selectPosShift(state) : selectWaiterShift(state, selectActiveWaiter(state)?.vxUserId);

function isWrongCount(state: RootState, counted: number, expected: number): boolean {
  const isExact = setting(state, 'requireExactPosShiftEndCash');
  return isExact && roundMoney(counted - expected) !== 0;
}

const refusal = perStore(() => ({ toast: '' }));

/** Whoever ends a shift of their own is done; the till goes on. Where its sums are to be read first, they say so. */
const leave =
  (isPosShift: boolean): ThunkAction =>
  (dispatch) => {
    if (isPosShift) dispatch(posShiftEndSummaryClose());
    else dispatch(exitWaiter());
  };

/** Ends the shift of the till or of the waiter with the cash that was counted. False when it goes on. */
export const endShift =
  (isPosShift: boolean, cash: number): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const state = getState();
    const waiter = selectActiveWaiter(state);
    const shift = openShift(state, isPosShift);
    if (!waiter || !shift) return false;
    const amount = expectedCash(shift);
    dispatch(clearToaster(refusal().toast));
    if (isPosShift && isWrongCount(state, cash, amount)) {
      const i18nOptions = { amount: moneyText(amount) };
      refusal().toast = showToaster('labels.shifts.differenceInSums', { type: 'error', i18nOptions });
      return false;
    }
    if (isPosShift) dispatch(saveLastPOSShiftCash(amount));
    const now = actionTime();
    const { vxUserId, userGid = 0 } = waiter;
    const end = shiftChange(shift, { vxUserId, userGid: userGid ?? 0, userCash: cash, closed: now, actionTime: now });
    const isShown = showsSums(state, isPosShift);
    const staysIn = !isPosShift || isShown || setting(state, 'enableShiftEndSums');
    await dispatch(handleCloseShift(end, staysIn));
    const isSameWaiter = selectActiveWaiter(getState())?.vxUserId === vxUserId;
    if (isSameWaiter && openShift(getState(), isPosShift)) return false;
    if (isSameWaiter && !isShown) dispatch(leave(isPosShift));
    return true;
  };
