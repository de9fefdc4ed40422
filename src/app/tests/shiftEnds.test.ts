/*
 * A till with a running back office goes through the beginning and end of shifts, and the tests
 * look at the refusals, the logged-in waiter and the shift numbers that reach the office. Before
 * each test a new till is started, Ada is logged in, and first the till's shift and then her own
 * is opened, so those two have the numbers 1 and 2. The tests then set the shop's rules, switch
 * waiters or cut the line by dispatching actions, and end shifts through the same operations as
 * the till. Results are read from the till's state or from the tables of the office.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import { actionTime } from '@/core/utils/timeStamps';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { selectInvoice } from '@/features/invoice/selectors';
import { shiftActions } from '@/features/reports/rules/shiftActions';
import { endShift } from '@/features/shifts/operations/endShift';
import { handleShiftChange } from '@/features/shifts/operations/hubMessages';
import { moveDrawerCash } from '@/features/shifts/operations/moveDrawerCash';
import { startShift } from '@/features/shifts/operations/startShift';
import { selectIsShiftEndShown, selectPosShift, selectWaiterShift } from '@/features/shifts/selectors';
import type { RunningBackOffice } from '../../../backoffice/server';
import { orderedRow } from '../testing/orderedRow';
import { startTill } from '../testing/startTill';

/**
 * Filled anew before each test, so a shift or disturbance doesn't leak into the next one.
 */
let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

const ADA = 11;
const rights = { CashInput: true, CashOutput: true, UserShiftEnding: true, PosShiftEnd: true };

/** How the shop ends its shifts. */
function set(entries: Record<string, { intValue?: number; booleanValue?: boolean }>): void {
  // The same entries go out in two shapes, once as an object by keyword and once as a list with
  // the keyword in each item, so that both config actions tell the till the same.
  const config = Object.entries(entries).map(([keyword, entry]) => ({ keyword, ...entry }));
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: entries });
  till.dispatch({ type: 'Config/LOAD_SUCCESS', config });
}

/**
 * Switches the active waiter without ending a shift, so the shifts of the one before stay open.
 * The rights are the same for whoever is chosen.
 */
const work = (vxUserId: number) =>
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId, userRights: rights } });

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  till.dispatch({ type: 'Counters/SUCCESS_LOAD_INITIAL', data: { invoiceNo: 1_000_001 } });
  work(ADA);
  // The order matters for the numbers: the till's shift takes 1 and the waiter's 2, on which later
  // expectations rest. The 100 in the drawer is the base for the cash count.
  till.dispatch(startShift({ isPosShift: true, cash: 100 }));
  till.dispatch(startShift({ isPosShift: false, cash: 0 }));
});
afterEach(() => stop());

const state = () => till.getState();
/**
 * Works the answer out of the present state at each call, so the same question can be asked before
 * and after a change.
 */
const may = () => shiftActions(state());

test('the exact count ends the till, a cent more is refused, and the next shift begins with what was there', async () => {
  set({ requireExactPosShiftEndCash: { booleanValue: true }, enablePosShiftEndSum: { intValue: 1 } });
  till.dispatch(moveDrawerCash(true, '12.5', 'change'));
  till.dispatch(moveDrawerCash(false, '2.40', ''));
  // The drawer should hold 100 + 12.50 - 2.40 = 110.10. With the exact count required, 110.11 is
  // refused and the shift stays open for another try.
  expect(await till.dispatch(endShift(true, 110.11))).toBe(false);
  expect(selectPosShift(state())).toBeDefined();
  expect(await till.dispatch(endShift(true, 110.1))).toBe(true);
  expect([selectPosShift(state()), selectIsShiftEndShown(state())]).toEqual([undefined, true]);
  // The counted cash is kept as the base for the next shift, beside the closed shift whose sums
  // are still to be read.
  expect(state().shifts).toMatchObject({ lastPOSShiftEndCash: 110.1, lastClosedShift: { userCash: 110.1 } });
  // The hub's word of the end mustn't take the waiter from before the sums.
  till.dispatch({ type: 'Socket/SHIFT_DELETED', payload: [{ shiftNo: 1, vxUserId: ADA }] });
  expect(state().waiter.activeWaiter?.vxUserId).toBe(ADA);
  // The till's own state is finished before the office has necessarily stored the end, so the row
  // is asked for until it is closed. Its inputCash of 112.50 includes the 100 from the beginning.
  await vi.waitFor(() => expect(office.tables.get('shifts', '1-1')?.shift.closed).toBeTruthy());
  expect(office.tables.get('shifts', '1-1')?.shift).toMatchObject({ inputCash: 112.5, outputCash: 2.4 });
});

test('without sums to read a waiter is logged out by the end of their shift, and the till goes on', async () => {
  // No rule has been set here, so a count of 0 is accepted although the drawer began with 100, and
  // no sums are shown afterwards.
  expect(await till.dispatch(endShift(true, 0))).toBe(true);
  expect([selectIsShiftEndShown(state()), state().waiter.activeWaiter?.vxUserId]).toEqual([false, ADA]);
  // The end of the till's shift left Ada logged in; it is the end of her own that logs her out.
  expect(await till.dispatch(endShift(false, 0))).toBe(true);
  expect([selectWaiterShift(state(), ADA), state().waiter.activeWaiter]).toEqual([undefined, null]);
});

test.each([true, false])(
  'word of an end that comes in the next shift, or is about another till, logs nobody out (POS shift: %s)',
  (isPosShift) => {
    const last = isPosShift ? selectPosShift(state()) : selectWaiterShift(state(), ADA);
    const tell = (shiftNo = 0, cashpointId = 1) => {
      // The message repeats the open shift and changes just its number and till, so these two
      // decide whether it is taken as the end of that shift. The handler may give nothing to
      // dispatch.
      const message = handleShiftChange({ action: 'Close', content: [{ ...last, shiftNo, cashpointId }] });
      if (message) till.dispatch(message as never);
    };
    // Number 99 isn't the shift that is open, and the next call has the right number but comes
    // from till 2. Both must leave the waiter and the two open shifts alone.
    tell(99);
    tell(last?.shiftNo, 2);
    expect([state().waiter.activeWaiter?.vxUserId, state().shifts.shifts.length]).toEqual([ADA, 2]);
    // With the right number and till the shift goes and the waiter is logged out, for the till's
    // shift as well as for the waiter's own.
    tell(last?.shiftNo);
    expect([state().waiter.activeWaiter, state().shifts.shifts.length]).toEqual([null, 1]);
  },
);

test('a shift waits for the open bills of its own waiter and till, whatever the list shows', async () => {
  set({ noPosShiftEndOpenInv: { intValue: 1 } });
  expect(may()).toMatchObject({ ownRefusal: null, posRefusal: null });
  const posShift = selectPosShift(state())?.shiftNo ?? 0;
  const invoiceNo = await till.dispatch(addInvoice(null, ADA));
  // Ada's open bill holds back her own shift.
  expect(may()).toMatchObject({ ownRefusal: 'labels.shifts.canNotEndWaiterShift', hasOpenBills: true });
  // Till 2 numbers its shifts alike.
  const bill = selectInvoice(state(), invoiceNo);
  if (!bill) throw new Error('no bill');
  till.dispatch({ type: 'Invoice/DELETE_SUCCESS', invoice: { invoiceNo } });
  // A copy of Ada's bill that differs in number, waiter and edits but has the same posShift as the
  // one open here. That number alone must not make it count for this till.
  const elsewhere = { ...bill, invoiceNo: 2_000_001, vxUserId: 12, posShift, own: { ...bill.own, edits: 0 } };
  till.dispatch({ type: 'Invoice/SET_INVOICE_HEADER', payload: elsewhere });
  expect(may()).toMatchObject({ ownRefusal: null, posRefusal: null, hasOpenBills: false });
});

test('a sale stays in the shifts in which it ended, whoever works when the line is back', async () => {
  const invoiceNo = await till.dispatch(addInvoice(null, ADA));
  work(12);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  till.dispatch(startShift({ isPosShift: false, cash: 0 }));
  till.dispatch(changeInvoice({ closed: '2026-12-31T20:00:00+02:00' }, invoiceNo));
  const posShift = selectPosShift(state())?.shiftNo;
  // Waiter 12 closes Ada's bill, so it goes into the shift of 12. That one began offline and has
  // no number yet, hence 0, while the till's shift already has its number.
  expect(selectInvoice(state(), invoiceNo)).toMatchObject({ shift: 0, posShift });
  await till.dispatch(endShift(true, 0));
  till.dispatch(startShift({ isPosShift: true, cash: 0 }));
  // A new till shift is open before the bill is sent, so a number looked up at sending would
  // differ from the one stored at closing.
  expect(selectPosShift(state())?.shiftNo).not.toBe(posShift);
  till.dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { synced: true } });
  await till.dispatch(submitInvoiceByIndex(invoiceNo));
  expect(office.tables.get('bills', invoiceNo)?.header).toMatchObject({ posShift });
});

test.each([
  ['gets its number', false],
  ['leaves without one rather than not at all', true],
])('a sale in a shift that began in an outage %s', async (_, isRefused) => {
  const BRUNO = 12;
  work(BRUNO);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  till.dispatch(startShift({ isPosShift: false, cash: 0 }));
  // Ada's bill, as somebody sees it who looks after all of them.
  const invoiceNo = await till.dispatch(addInvoice(null, ADA));
  till.dispatch(addRow(orderedRow(invoiceNo, 101)));
  // Closed while Bruno works, so the sale belongs to his shift, which is still without a number.
  // Ada takes over before it is sent to show that the active waiter at sending doesn't matter.
  till.dispatch(changeInvoice({ closed: actionTime() }, invoiceNo));
  work(ADA);
  // Has to be in place before the line is back, or the till could get its answer about the shifts
  // before the refusal works.
  if (isRefused) office.disturbances.add('GET Shift', { kind: 'refuse', status: 503 });
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  await till.dispatch(submitInvoiceByIndex(invoiceNo));
  // The till's own has the first number, Ada's the second.
  expect(office.tables.get('bills', invoiceNo)?.header.shift).toBe(isRefused ? 0 : 3);
});
