import { actionTime, isLater } from '@/core/utils/timeStamps';
import type { ShiftKey, ShiftRecord, ShiftsState } from '../types';
import { findShift, isSameShift, withNumber } from './sums';

/** Two changes of one shift at the same time would look like one that is sent twice. */
function freeTime(queue: readonly ShiftRecord[], record: ShiftRecord, wanted: string): string {
  let time = wanted;
  while (queue.some((queued) => queued.actionTime === time && isSameShift(queued, record))) {
    time = actionTime(Date.parse(time) + 1);
  }
  return time;
}

/** The queue with these changes at its end, each with the time of its queueing unless it is to keep its own. */
export function withQueued(
  queue: readonly ShiftRecord[],
  changes: readonly ShiftRecord[],
  keepTimes = false,
): readonly ShiftRecord[] {
  if (changes.length === 0) return queue;
  const now = actionTime();
  const result = [...queue];
  for (const change of changes) {
    result.push({ ...change, actionTime: freeTime(result, change, keepTimes ? change.actionTime : now) });
  }
  return result;
}

/** A waiter's shift may have got its number after the change was written, and before it came here. */
export const underPresentNumber = (shifts: readonly ShiftRecord[], change: ShiftRecord): ShiftRecord => {
  if (change.shiftNo !== 0 || findShift(shifts, change)) return change;
  const own = shifts.find(({ isPosShift, vxUserId }) => !isPosShift && vxUserId === change.vxUserId);
  return own ? withNumber(change, own.shiftNo) : change;
};

/** The shift has ended here, and the back office may still take it for open. */
export const isClosing = ({ shiftsToSend }: ShiftsState, key: ShiftKey): boolean =>
  shiftsToSend.some((queued) => !!queued.closed && isSameShift(queued, key));

export function withoutSent(
  queue: readonly ShiftRecord[],
  { actionTime: time, sent }: { actionTime: string; sent?: readonly ShiftRecord[] },
): readonly ShiftRecord[] {
  if (!sent) return queue.filter((queued) => isLater(queued.actionTime, time));
  const gone = new Set(sent);
  return queue.filter((queued) => !gone.has(queued));
}
