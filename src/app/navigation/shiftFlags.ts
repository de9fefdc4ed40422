import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { facts } from './facts';
import type { ShiftFlags } from './guardRules';

export function selectShiftFlags(state: RootState): ShiftFlags {
  const shifts = facts.shifts?.(state) ?? [];
  const waiterId = facts.activeWaiter?.(state)?.vxUserId ?? -1;
  return {
    isPosShiftOpen: shifts.some(({ isPosShift }) => isPosShift),
    isWaiterShiftOpen: shifts.some(({ isPosShift, vxUserId }) => vxUserId === waiterId && !isPosShift),
    isPosShiftMode: state.config.posConfigV2.enablePOSshift?.intValue === 1,
    isShiftEndDialogShown: facts.isShiftEndDialogShown?.(state) ?? false,
  };
}

const isSame = (a: ShiftFlags, b: ShiftFlags): boolean =>
  (Object.keys(a) as (keyof ShiftFlags)[]).every((flag) => a[flag] === b[flag]);

/** The same record as long as no flag changes. */
export const useShiftFlags = (): ShiftFlags => useSelector(selectShiftFlags, isSame);
