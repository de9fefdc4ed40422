import type { RootState } from '@/core/store/state';
import { selectShifts, selectWaiterShiftNo } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';

export const activeUserId = (state: RootState): number | undefined => selectActiveWaiter(state)?.vxUserId;

export const openUserShift = (state: RootState): number => selectWaiterShiftNo(state, activeUserId(state));

/** The first of the user's shifts, also one that the user opened for the whole till. */
export const firstShiftOfUser = (state: RootState): number =>
  selectShifts(state).find(({ vxUserId }) => vxUserId === activeUserId(state))?.shiftNo ?? 0;

export const loginCashpointId = (state: RootState): number => Number(state.auth.user?.cashpointId) || 0;

export const assignedCashpointId = (state: RootState): number => state.cashpoint.assigned?.cashpointId ?? 0;
