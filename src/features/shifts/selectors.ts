import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { setting } from '@/features/config/settings';
import { shiftsOfSale } from './rules/sums';
import type { ShiftRecord } from './types';

/** All that are open at this till. */
export const selectShifts = (state: RootState): readonly ShiftRecord[] => state.shifts.shifts;

/** Every till counts its shifts from 1: another one's may have the number of one that is open here. */
export const isOfAnotherTill = (state: RootState, { cashpointId }: Pick<ShiftRecord, 'cashpointId'>): boolean =>
  !!cashpointId && cashpointId !== selectCashpointId(state);

export const selectPosShift = (state: RootState): ShiftRecord | undefined =>
  selectShifts(state).find(({ isPosShift }) => isPosShift);

export const selectWaiterShift = (state: RootState, userId: number | null | undefined): ShiftRecord | undefined =>
  selectShifts(state).find(({ isPosShift, vxUserId }) => !isPosShift && vxUserId === userId);

export const selectShiftsOfSale = (state: RootState, userId: number | null | undefined): ShiftRecord[] =>
  shiftsOfSale(selectShifts(state), userId);

/** The numbers that bills, payments and the audit trail carry; 0 without a shift. */
export const selectPosShiftNo = (state: RootState): number => selectPosShift(state)?.shiftNo ?? 0;
export const selectWaiterShiftNo = (state: RootState, userId: number | null | undefined): number =>
  selectWaiterShift(state, userId)?.shiftNo ?? 0;

export const selectIsShiftEndShown = (state: RootState): boolean => state.shifts.showShiftEndDialog;

/** The waiter's shift is open, and the till's own where the shop works with them. */
export const selectMaySell = (state: RootState, userId: number): boolean =>
  selectWaiterShift(state, userId) !== undefined &&
  (!setting(state, 'enablePOSshift') || selectPosShift(state) !== undefined);
