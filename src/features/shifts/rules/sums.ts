import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import type { ShiftKey, ShiftRecord } from '../types';

const SUMS = [
  'invoices',
  'sale',
  'inputCash',
  'outputCash',
  'userCash',
  'loadingWithCash',
  'loadingWithBankcard',
  'loadingWithX',
  'voidInvCount',
  'voidInvSum',
] as const;

/** Waiters' shifts without a number share the 0, and are told apart by their waiters. */
export const isSameShift = (held: ShiftRecord, { shiftNo, vxUserId }: ShiftKey): boolean =>
  held.shiftNo === shiftNo && (shiftNo !== 0 || (!held.isPosShift && held.vxUserId === vxUserId));

export const findShift = (shifts: readonly ShiftRecord[], key: ShiftKey): ShiftRecord | undefined =>
  shifts.find((held) => isSameShift(held, key));

/** The shifts in which a user's sale counts: the user's own, then the till's. */
export const shiftsOfSale = (shifts: readonly ShiftRecord[], userId: number | null | undefined): ShiftRecord[] =>
  [
    shifts.find(({ isPosShift, vxUserId }) => !isPosShift && vxUserId === userId),
    shifts.find(({ isPosShift }) => isPosShift),
  ].filter((shift) => shift !== undefined);

export const addSums = (a: number | null | undefined, b: number | null | undefined): number =>
  precisionRound((a ?? 0) + (b ?? 0), DECIMALS_TO_ROUND);

/** The shift with what the change adds to it. */
function withChange(held: ShiftRecord, change: ShiftRecord): ShiftRecord {
  const known = Object.entries(held).filter(([, value]) => value !== null && value !== undefined);
  const sums = SUMS.filter((name) => name in held || name in change).map((name) => [
    name,
    addSums(held[name], change[name]),
  ]);
  return {
    ...change,
    ...Object.fromEntries(known),
    ...Object.fromEntries(sums),
    shiftPayments: [...(held.shiftPayments ?? []), ...(change.shiftPayments ?? [])],
  };
}

export function withChanges(shifts: readonly ShiftRecord[], changes: readonly ShiftRecord[]): readonly ShiftRecord[] {
  let result = shifts;
  for (const change of changes) {
    const held = findShift(result, change);
    if (held) result = result.map((shift) => (shift === held ? withChange(held, change) : shift));
    else console.warn("Error in 'handleShiftChange' - trying to update non existent shift");
  }
  return result;
}

/** Newer records of shifts take the place of the held ones; those of other shifts join them. */
export function withReplaced(shifts: readonly ShiftRecord[], records: readonly ShiftRecord[]): readonly ShiftRecord[] {
  let result = shifts;
  for (const record of records) {
    const held = findShift(result, record);
    result = held ? result.map((shift) => (shift === held ? record : shift)) : [...result, record];
  }
  return result;
}

export const withoutShifts = (shifts: readonly ShiftRecord[], keys: readonly ShiftKey[]): readonly ShiftRecord[] => {
  const left = shifts.filter((held) => !keys.some((key) => isSameShift(held, key)));
  return left.length === shifts.length ? shifts : left;
};

/** The same shift under another number. */
export const withNumber = (shift: ShiftRecord, shiftNo: number): ShiftRecord => ({
  ...shift,
  shiftNo,
  shiftPayments: shift.shiftPayments.map((payment) => ({ ...payment, shiftNo })),
});
