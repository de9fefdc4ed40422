import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import { selectPosShift, selectWaiterShift } from '../selectors';
import type { ShiftRecord } from '../types';
import { startShiftSync } from './syncUnsentShifts';

const told = perStore(() => ({ toast: '' }));

/** Opens the shift of the till or of a waiter. A second press finds it open, and does nothing. */
export const openShift =
  (shift: ShiftRecord, skipSync = false, onOpened?: () => void): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    if (shift.isPosShift ? selectPosShift(state) : selectWaiterShift(state, shift.vxUserId)) return;
    dispatch({ type: 'OPEN_POS_SHIFT', data: shift });
    if (!skipSync) dispatch(startShiftSync());
    // Gone again before the first guest's table is chosen below it. The till's and the waiter's begin one after the other.
    dispatch(clearToaster(told().toast));
    told().toast = showToaster('labels.shifts.shiftStarted', { type: 'success', duration: 1500 });
    onOpened?.();
  };
