import type { RootState } from '@/core/store/state';
import { openPosShift, seen } from '@/features/logs/rules/stamps';

export { openPosShift };

/** The number of a waiter's own shift; 0 without one. */
export const openShiftOfUser = (state: RootState, vxUserId: number): number =>
  seen(state).shifts?.shifts?.find((shift) => !shift.isPosShift && shift.vxUserId === vxUserId)?.shiftNo ?? 0;
