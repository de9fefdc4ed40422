/*
 * Queues the shift changes of a cash movement for the back office, starts the sync, and then
 * reports the movement to the store.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { ADD_SHIFT_TO_OUTBOX } from '../actions';
import type { CashChange } from '../types';
import { startShiftSync } from './syncUnsentShifts';

const moveCash =
  (type: 'SHIFT_CASH_IN' | 'SHIFT_CASH_OUT', data: CashChange): ThunkAction =>
  (dispatch) => {
    // Comes before the sync, which returns at once when it finds the queue empty.
    dispatch({ type: ADD_SHIFT_TO_OUTBOX, payload: data.shifts });
    dispatch(startShiftSync());
    dispatch({ type, data });
  };

export const shiftCashIn = (data: CashChange): ThunkAction => moveCash('SHIFT_CASH_IN', data);
export const shiftCashOut = (data: CashChange): ThunkAction => moveCash('SHIFT_CASH_OUT', data);
