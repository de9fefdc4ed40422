/*
 * Keeps the open shifts with their running sums, and beside them the queue of changes for the back
 * office. Payments and voids go through change, which updates both in one step; records from
 * outside go through replace, which lets no ended shift in. When an answer comes, whatever was
 * queued after the sending began is added to it again. The entries in `sent` are matched by object
 * identity, so they must be the very objects taken from the queue, not copies.
 */
import { statusOf } from '@/core/api/errors';
import type { Reducer } from '@/core/store/reducer';
import { createReducer, withFields } from '@/core/store/reducer';
import { isClosing, underPresentNumber, withoutSent, withQueued } from './rules/queue';
import { addSums, findShift, isSameShift, withChanges, withoutShifts, withReplaced } from './rules/sums';
import type { CashChange, ShiftRecord, ShiftsState } from './types';

const initial: ShiftsState = {
  shiftCounter: 0,
  showShiftEndDialog: false,
  shifts: [],
  lastClosedShift: {},
  shiftsToSend: [],
  lastPOSShiftEndCash: null,
  openings: [],
};

/** Lays the changes on the open shifts and queues them for the back office. */
function change(state: ShiftsState, given: readonly ShiftRecord[] = [], keepTimes = false): ShiftsState {
  // The number is settled once for both uses, so that the sums and the queue name the same shift.
  // A change with number 0 from waiter 7, whose shift has meanwhile become 12, goes to 12 in both.
  // A change that matches no open shift is still queued, though no sum takes it up.
  const changes = given.map((each) => underPresentNumber(state.shifts, each));
  return withFields(state, {
    shifts: withChanges(state.shifts, changes),
    shiftsToSend: withQueued(state.shiftsToSend, changes, keepTimes),
  });
}

/**
 * Only open shifts are held. The back office speaks of ended ones, too: when a payment of yesterday is corrected, or before
 * it has heard of an end here. Taken in, they would get today's sales.
 */
const replace = (state: ShiftsState, records: readonly ShiftRecord[]): ShiftsState =>
  withFields(state, {
    shifts: withReplaced(
      state.shifts,
      records.filter((record) => !record.closed && !isClosing(state, record)),
    ),
  });

/** The back office may not have heard of what waits here; when it has, its answer brings the whole. */
const hasUnsentChanges = (state: ShiftsState, record: ShiftRecord): boolean =>
  !!findShift(state.shifts, record) && state.shiftsToSend.some((queued) => isSameShift(queued, record));

/** What was queued since the sending began isn't in the answer yet. */
function replaceWithAnswer(state: ShiftsState, answer: readonly ShiftRecord[], sent: readonly ShiftRecord[]) {
  // A copy of a sent entry would count as newer here, and its sums would be added a second time.
  const known = new Set(sent);
  const newer = state.shiftsToSend.filter((queued) => !known.has(queued));
  // If the answer has a sale of 50 for shift 12 and a sale of 20 was queued meanwhile, the shift
  // is held with 70. Taking the answer as it is would lose the 20 from the sums.
  return replace(
    state,
    answer.flatMap((shift) =>
      withChanges(
        [shift],
        newer.filter((queued) => isSameShift(shift, queued)),
      ),
    ),
  );
}

function moveCash(state: ShiftsState, { cash, vxUserId }: CashChange, field: 'inputCash' | 'outputCash'): ShiftsState {
  // Text that doesn't begin with a number, the empty one included, parses to NaN and counts as 0.
  const amount = Number.parseFloat(cash) || 0;
  // Cash moved by a waiter counts in the till's shift and in the waiter's own; other waiters'
  // shifts stay the same objects.
  const shifts = state.shifts.map((shift) =>
    shift.isPosShift || shift.vxUserId === vxUserId ? { ...shift, [field]: addSums(shift[field], amount) } : shift,
  );
  return withFields(state, { shifts });
}

export const shiftsReducer: Reducer<ShiftsState> = createReducer(initial, {
  // The counter never falls: with 8 held, a 5 that arrives leaves it at 8.
  SHIFT_COUNTER: (state, { data }) => withFields(state, { shiftCounter: Math.max(state.shiftCounter, data) }),
  'Shift/INCREASE_SHIFT_COUNTER': (state) => withFields(state, { shiftCounter: state.shiftCounter + 1 }),

  OPEN_POS_SHIFT: (state, { data }) => {
    // A shift with number 0 is opened and queued, but it neither raises the counter nor enters
    // openings. Its number can join openings later, through `numbered` in 'Shift/LOAD_SUCCESS'.
    const isNumbered = data.shiftNo !== 0;
    return withFields(state, {
      shifts: [...state.shifts, data],
      shiftsToSend: withQueued(state.shiftsToSend, [data]),
      shiftCounter: state.shiftCounter + (isNumbered ? 1 : 0),
      openings: isNumbered ? [...state.openings, data.shiftNo] : state.openings,
    });
  },
  // The ended record goes into the queue in the same step in which its shift leaves the list.
  // While it waits there with its closed time, isClosing keeps a record that still shows the shift
  // as open from bringing it back.
  CLOSE_POS_SHIFT: (state, { data, lastShift }) =>
    withFields(state, {
      shifts: withoutShifts(state.shifts, [data]),
      showShiftEndDialog: true,
      lastClosedShift: lastShift,
      shiftsToSend: withQueued(state.shiftsToSend, [data]),
    }),
  CLOSE_POS_SHIFT_END_SUMMARY: (state) => withFields(state, { showShiftEndDialog: false }),
  'Shift/SAVE_LAST_POS_SHIFT_CASH': (state, { lastPOSShiftEndCash }) => withFields(state, { lastPOSShiftEndCash }),

  'Payment/CONFIRM': (state, { shift }) => change(state, shift),
  'Payment/CONFIRM_CLIENT_CARD_TOP_UP': (state, { shift }) => change(state, shift),
  'Payment/CANCEL': (state, { shifts }) => change(state, shifts, true),
  'Invoice/VOID_INVOICE_REQUEST': (state, { shiftsToSend }) => change(state, shiftsToSend),
  // Any other failure is tried again.
  'EndedBills/VOID_FAILED': (state, { uncounted, payload }) =>
    statusOf(payload) === 409 ? change(state, uncounted) : state,
  // Unlike a payment, this changes the sums only and puts nothing into the queue.
  SHIFT_CASH_IN: (state, { data }) => moveCash(state, data, 'inputCash'),
  SHIFT_CASH_OUT: (state, { data }) => moveCash(state, data, 'outputCash'),

  'Shift/ADD_SHIFT_TO_OUTBOX': (state, { payload }) =>
    withFields(state, { shiftsToSend: withQueued(state.shiftsToSend, payload) }),
  'Shift/UPDATE_SHIFT': (state, { payload }) => replace(state, payload),
  'Shift/LOAD_SUCCESS': (state, { data, numbered = [] }) =>
    withFields(state, { shifts: data, openings: [...state.openings, ...numbered] }),
  'Shift/POST_SUCCESS': (state, { data, sent = [] }) => replaceWithAnswer(state, data, sent),
  CLEAR_SHIFTS: (state, sent) => {
    const shiftsToSend = withoutSent(state.shiftsToSend, sent);
    const left = new Set(shiftsToSend);
    // Whatever leaves the queue counts as confirmed, and its number leaves openings. One entry is
    // enough, even if later changes of the same shift still wait: with openings 12 and 13 and one
    // entry of 12 gone, 13 is left.
    const confirmed = new Set(state.shiftsToSend.flatMap((each) => (left.has(each) ? [] : each.shiftNo)));
    return withFields(state, { shiftsToSend, openings: state.openings.filter((shiftNo) => !confirmed.has(shiftNo)) });
  },

  'Socket/SHIFT_UPDATE': (state, { payload }) =>
    replace(
      state,
      payload.filter((record) => !hasUnsentChanges(state, record)),
    ),
  'Socket/SHIFT_DELETED': (state, { payload }) => withFields(state, { shifts: withoutShifts(state.shifts, payload) }),
});
