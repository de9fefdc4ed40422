import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { selectIsShiftEndShown, selectShifts } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { ShiftFlags } from './guardRules';

export function selectShiftFlags(state: RootState): ShiftFlags {
  const shifts = selectShifts(state);
  const waiterId = selectActiveWaiter(state)?.vxUserId ?? -1;
  return {
    isPosShiftOpen: shifts.some(({ isPosShift }) => isPosShift),
    isWaiterShiftOpen: shifts.some(({ isPosShift, vxUserId }) => vxUserId === waiterId && !isPosShift),
    isPosShiftMode: setting(state, 'enablePOSshift'),
    isShiftEndDialogShown: selectIsShiftEndShown(state),
  };
}

const isSame = (a: ShiftFlags, b: ShiftFlags): boolean =>
  (Object.keys(a) as (keyof ShiftFlags)[]).every((flag) => a[flag] === b[flag]);

/** The same record as long as no flag changes. */
export const useShiftFlags = (): ShiftFlags => useSelector(selectShiftFlags, isSame);
