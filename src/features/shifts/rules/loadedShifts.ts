import type { ShiftRecord, ShiftsState } from '../types';
import { isClosing } from './queue';
import { findShift, isSameShift, withNumber } from './sums';

export interface LoadedShifts {
  shifts: ShiftRecord[];
  /** Shifts that had no number: the back office gets them whole. */
  toSend: ShiftRecord[];
  /** The numbers among them that no shift has had before. */
  numbered: number[];
}

/** The list may have been written before the back office heard of the end. */
const hasEnded = (shift: ShiftRecord, before: ShiftsState, now: ShiftsState): boolean =>
  isClosing(before, shift) || (!!findShift(before.shifts, shift) && !findShift(now.shifts, shift));

/** The held shift while it has changes that the list can't be known to hold, else the back office's record of it. */
function newerOf(loaded: ShiftRecord, before: ShiftsState, now: ShiftsState): ShiftRecord {
  const held = findShift(now.shifts, loaded);
  const hasChanged = held !== findShift(before.shifts, loaded);
  return held && (hasChanged || now.shiftsToSend.some((queued) => isSameShift(held, queued))) ? held : loaded;
}

const isUnheardOf = (held: ShiftRecord, before: ShiftsState): boolean =>
  !findShift(before.shifts, held) || before.openings.includes(held.shiftNo);

/** The open shifts by the back office's list, which was asked for when the till held those of `before`. */
export function loadedShifts(answer: readonly ShiftRecord[], before: ShiftsState, now: ShiftsState): LoadedShifts {
  const open = answer.filter((shift) => !shift.closed && shift.shiftNo !== 0 && !hasEnded(shift, before, now));
  const unnumbered = new Map(now.shifts.flatMap((held) => (held.shiftNo === 0 ? [[held.vxUserId, held]] : [])));
  const toSend: ShiftRecord[] = [];
  const number = (held: ShiftRecord, shiftNo: number): ShiftRecord => {
    const numbered = withNumber(held, shiftNo);
    unnumbered.delete(held.vxUserId);
    toSend.push(numbered);
    return numbered;
  };

  const known = open.map((loaded) => {
    const own = loaded.isPosShift ? undefined : unnumbered.get(loaded.vxUserId);
    return own ? number(own, loaded.shiftNo) : newerOf(loaded, before, now);
  });
  const opened = now.shifts.filter((held) => held.shiftNo && !findShift(open, held) && isUnheardOf(held, before));
  const numbered = [...unnumbered.values()].map((held, at) => number(held, now.shiftCounter + 1 + at));
  return { shifts: [...known, ...opened, ...numbered], toSend, numbered: numbered.map(({ shiftNo }) => shiftNo) };
}
