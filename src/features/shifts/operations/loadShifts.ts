/*
 * Asks the back office for its shifts, merges them with those held here by loadedShifts, and
 * queues the newly numbered ones before the merged list is stored. A failure is marked in the
 * store and thrown on to the caller.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { ADD_SHIFT_TO_OUTBOX } from '../actions';
import { fetchShifts } from '../api';
import { loadedShifts } from '../rules/loadedShifts';
import { startShiftSync } from './syncUnsentShifts';

/** Fetches the open shifts, and gives a number to those that were opened in an outage. */
export const loadShifts = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  dispatch({ type: 'Shift/LOAD_REQUEST' });
  // Kept from before the request, so that the merge can tell what was opened, changed or ended
  // while it ran.
  const before = getState().shifts;
  try {
    const answer = await fetchShifts();
    const { shifts, toSend, numbered } = loadedShifts(answer, before, getState().shifts);
    // Once per new number: from a counter of 7, two shifts get 8 and 9.
    for (const _ of numbered) dispatch({ type: 'Shift/INCREASE_SHIFT_COUNTER' });
    dispatch({ type: ADD_SHIFT_TO_OUTBOX, payload: toSend });
    dispatch({ type: 'Shift/LOAD_SUCCESS', data: shifts, numbered });
  } catch (error) {
    dispatch({ type: 'Shift/LOAD_FAIL', error: 'error' });
    throw error;
  }
  if (getState().shifts.shiftsToSend.length > 0) dispatch(startShiftSync());
};
