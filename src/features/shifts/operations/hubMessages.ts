import { PROBLEMATIC_SOCKET_ACTION } from '@/core/constants/codes';
import { byActionWord } from '@/core/hub/byActionWord';
import type { HubListener } from '@/core/hub/types';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { readShifts } from '../api';
import { findShift, shiftsOfSale } from '../rules/sums';
import { isOfAnotherTill, selectShifts } from '../selectors';
import type { ShiftRecord } from '../types';

/** Whoever ended it has begun the next one since. */
const isLongOver = (open: readonly ShiftRecord[], ended: ShiftRecord): boolean =>
  !findShift(open, ended) &&
  shiftsOfSale(open, ended.vxUserId).some(({ isPosShift }) => isPosShift === ended.isPosShift);

const readOwn = (state: RootState, content: ShiftRecord[]): ShiftRecord[] =>
  readShifts(content, 'Shift').filter((shift) => !isOfAnotherTill(state, shift));

/** An end that the back office heard of late must not log out the waiter, who is at work in the next shift. */
const ended =
  (content: ShiftRecord[]): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const payload = readOwn(state, content).filter((shift) => !isLongOver(selectShifts(state), shift));
    if (payload.length > 0) dispatch({ type: 'Socket/SHIFT_DELETED', payload });
  };

const updated =
  (content: ShiftRecord[]): ThunkAction =>
  (dispatch, getState) =>
    void dispatch({ type: 'Socket/SHIFT_UPDATE', payload: readOwn(getState(), content) });

const changed = byActionWord<ShiftRecord[]>({ close: ended }, updated);

/** What the back office did to the shifts of this till. */
export const handleShiftChange: HubListener['handle'] = (message) =>
  message?.action && !Array.isArray(message.content) ? { type: PROBLEMATIC_SOCKET_ACTION } : changed(message);
