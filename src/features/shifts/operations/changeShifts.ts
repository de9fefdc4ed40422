import type { ThunkAction } from '@/core/store/thunk';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { ADD_SHIFT_TO_OUTBOX, UPDATE_SHIFT } from '../actions';
import { shiftChange } from '../rules/changes';
import { underPresentNumber } from '../rules/queue';
import { withChanges } from '../rules/sums';
import { selectShiftsOfSale } from '../selectors';
import type { ShiftRecord } from '../types';
import { startShiftSync } from './syncUnsentShifts';

/** Counts changes in the open shifts and tells the back office, where no payment or void does it: tips, empty bills. */
export const changeShifts =
  (given: readonly ShiftRecord[]): ThunkAction =>
  (dispatch, getState) => {
    if (given.length === 0) return;
    const { shifts } = getState().shifts;
    const changes = given.map((change) => underPresentNumber(shifts, change));
    dispatch({ type: ADD_SHIFT_TO_OUTBOX, payload: changes });
    dispatch({ type: UPDATE_SHIFT, payload: withChanges(shifts, changes) });
    dispatch(startShiftSync());
  };

/** Bills that ended without a payment count too. */
export const incrementShiftInvoiceCount =
  (invoices = 1): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const shifts = selectShiftsOfSale(state, selectActiveWaiter(state)?.vxUserId ?? 0);
    dispatch(changeShifts(shifts.map((shift) => shiftChange(shift, { invoices }))));
  };
