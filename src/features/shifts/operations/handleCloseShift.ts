/*
 * Ends a shift in the store, then starts the sync and tells the user. A record with a number is
 * closed at once. One with number 0 first goes through loadShifts, which hands out numbers, and is
 * closed under the number that the waiter's shift has afterwards. If loading fails, the shift
 * stays open.
 */
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { selectUser } from '@/features/users/selectors';
import { addSums, findShift } from '../rules/sums';
import { selectWaiterShift } from '../selectors';
import type { ShiftRecord } from '../types';
import { loadShifts } from './loadShifts';
import { startShiftSync } from './syncUnsentShifts';

const LONGEST_WAIT_FOR_NUMBER = 20_000;

/**
 * The till's shift goes without a name; a waiter who isn't among the users gets empty texts.
 */
const nameOf = (state: RootState, { isPosShift, vxUserId }: ShiftRecord): { firstName?: string; lastName?: string } => {
  if (isPosShift) return {};
  const { firstName = '', lastName = '' } = selectUser(state, vxUserId) ?? {};
  return { firstName, lastName };
};

const close =
  (data: ShiftRecord, preventLogout: boolean): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const held = findShift(state.shifts.shifts, data);
    if (!held) return;
    // The record handed in is a change, so its outputCash is added to the held sum, while userCash
    // is the counted cash and replaces what was there.
    const lastShift = { ...held, outputCash: addSums(held.outputCash, data.outputCash), userCash: data.userCash };
    dispatch({ type: 'CLOSE_POS_SHIFT', data, lastShift, user: nameOf(state, data), preventLogout });
    dispatch(startShiftSync());
    showToaster('labels.shifts.shiftEnded', { type: 'success' });
  };

/**
 * Ends a shift. One without a number gets it first: the back office knows nothing of it yet, and its sales would be lost
 * with it.
 */
export const handleCloseShift =
  (data: ShiftRecord, preventLogout = false): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (data.shiftNo !== 0) return dispatch(close(data, preventLogout));
    try {
      // With no match among the held shifts nothing is loaded, and the number is looked up
      // straight away.
      const isUnnumbered = findShift(getState().shifts.shifts, data) !== undefined;
      if (isUnnumbered) await withTimeLimit(LONGEST_WAIT_FOR_NUMBER, () => dispatch(loadShifts()));
    } catch (error) {
      void addPosErrorLog(`A shift without a number can't end: ${error}`);
      showToaster('labels.offline.missingNetworkNotification', { type: 'error' });
      return;
    }
    // Read anew, since loading replaces the records. Without a number by now, nothing is closed.
    const shiftNo = selectWaiterShift(getState(), data.vxUserId)?.shiftNo;
    if (shiftNo) dispatch(close({ ...data, shiftNo }, preventLogout));
  };
