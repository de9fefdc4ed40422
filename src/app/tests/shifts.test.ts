import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import { actionTime } from '@/core/utils/timeStamps';
import { loadDevices } from '@/features/hardware/operations/changeDevices';
import type { InvoicePayment } from '@/features/invoice/types';
import { sendUnsentWork } from '@/features/logOut/operations/sendUnsentWork';
import { isAllSent } from '@/features/logOut/unsentWork';
import { changeShifts, incrementShiftInvoiceCount } from '@/features/shifts/operations/changeShifts';
import { handleCloseShift } from '@/features/shifts/operations/handleCloseShift';
import { loadShifts } from '@/features/shifts/operations/loadShifts';
import { moveDrawerCash } from '@/features/shifts/operations/moveDrawerCash';
import { openShift } from '@/features/shifts/operations/openShift';
import { startShift } from '@/features/shifts/operations/startShift';
import { syncUnsentShifts } from '@/features/shifts/operations/syncUnsentShifts';
import { shiftChange } from '@/features/shifts/rules/changes';
import { expectedCash } from '@/features/shifts/rules/figures';
import { selectShiftsOfSale } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startTill } from '../testing/startTill';

const ADA = 11;
const BRUNO = 12;

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
});

afterEach(() => stop());

const state = () => till.getState();
const held = () => state().shifts.shifts;
const stored = () => office.tables.all('shifts').map(({ shift }) => shift);
const setOnline = (online: boolean) => till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });
const settled = () => vi.waitFor(() => expect(state().shifts.shiftsToSend).toEqual([]));

const newShift = (fields: Partial<ShiftRecord>): ShiftRecord => ({
  ...shiftChange({ currency: 'EUR', userGid: 1, cashpointId: 1, salepointId: 1 } as ShiftRecord, {}),
  opened: actionTime(),
  ...fields,
});

function open(vxUserId: number, isPosShift = false): void {
  const { shiftCounter } = state().shifts;
  const shiftNo = isPosShift || state().offline.online ? shiftCounter + 1 : 0;
  till.dispatch(openShift(newShift({ shiftNo, vxUserId, isPosShift })));
}

const paid = (vxUserId: number, saleAmount: number): ShiftRecord[] =>
  selectShiftsOfSale(state(), vxUserId).map((shift) =>
    shiftChange(shift, {
      invoices: 1,
      sale: saleAmount,
      shiftPayments: [{ shiftNo: shift.shiftNo, paymentTypeId: 1, saleAmount }],
    }),
  );

function pay(vxUserId: number, sum: number, shift = paid(vxUserId, sum)): void {
  till.dispatch({
    type: 'Payment/CONFIRM',
    invoiceNo: 1,
    params: {} as InvoicePayment,
    paymentTime: actionTime(),
    shift,
  });
  till.dispatch(syncUnsentShifts()).catch(() => {});
}

const figures = (shifts: readonly ShiftRecord[]) =>
  shifts
    .toSorted((a, b) => a.shiftNo - b.shiftNo)
    .map(({ shiftNo, invoices, sale, inputCash, outputCash, shiftPayments }) => {
      const cash = shiftPayments.reduce((sum, { saleAmount }) => sum + saleAmount, 0);
      return { shiftNo, invoices, sale, inputCash, outputCash, cash };
    });

test('a second press neither opens another shift nor prints another slip, and only counted cash prints one', async () => {
  await till.dispatch(loadDevices(0));
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userRights: {} } });
  till.dispatch({ type: 'SHIFT_COUNTER', data: 7 });
  setOnline(false);
  const slips = () => state().printers.jobs.length;
  const press = (isPosShift: boolean, isCounted: boolean) =>
    till.dispatch(startShift({ isPosShift, isCounted, cash: 41.5 }));
  press(true, true);
  press(true, true);
  expect([figures(held()), slips()]).toMatchObject([[{ shiftNo: 8, inputCash: 41.5 }], 1]);
  press(false, false);
  press(false, false);
  expect([figures(held()), slips()]).toMatchObject([[{ shiftNo: 0 }, { shiftNo: 8 }], 1]);
});

test('all that changes a shift counts once, here and at the back office', async () => {
  // The till's own shift is of whoever came first.
  open(BRUNO, true);
  open(ADA);
  open(ADA);
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userRights: {} } });
  pay(ADA, 12.5);
  till.dispatch({
    type: 'Payment/CANCEL',
    invoiceNo: 1,
    params: { payments: [] },
    shifts: paid(ADA, -2.5).map((change) => ({ ...change, invoices: 0 })),
  });
  till.dispatch(moveDrawerCash(true, '50', 'Change'));
  till.dispatch(moveDrawerCash(false, '20', 'Flowers'));
  till.dispatch(changeShifts(paid(ADA, 1).map((tip) => ({ ...tip, invoices: 0, sale: 0 }))));
  till.dispatch(incrementShiftInvoiceCount());
  const expected = { invoices: 2, sale: 10, inputCash: 50, outputCash: 20, cash: 11 };
  expect(figures(held())).toEqual([
    { shiftNo: 1, ...expected },
    { shiftNo: 2, ...expected },
  ]);
  await settled();
  expect(figures(stored())).toEqual(figures(held()));
});

test('shifts opened in an outage get their numbers with the next load, and bring all that they took', async () => {
  setOnline(false);
  till.dispatch({ type: 'SHIFT_COUNTER', data: 41 });
  open(ADA);
  open(BRUNO);
  const early = paid(BRUNO, 7);
  pay(ADA, 3);
  pay(BRUNO, 4);
  setOnline(true);
  await till.dispatch(loadShifts());
  pay(BRUNO, 7, early);
  await settled();
  expect(figures(stored())).toMatchObject([
    { shiftNo: 42, sale: 3, cash: 3 },
    { shiftNo: 43, sale: 11, cash: 11 },
  ]);
  expect(held().map(({ vxUserId, shiftNo }) => [vxUserId, shiftNo])).toEqual([
    [ADA, 42],
    [BRUNO, 43],
  ]);
});

test('a shift without a number ends only when the back office can hear of its sales', async () => {
  setOnline(false);
  open(ADA);
  pay(ADA, 9);
  const end = () => till.dispatch(handleCloseShift(newShift({ shiftNo: 0, vxUserId: ADA, closed: actionTime() })));
  const repair = office.disturbances.add('GET Shift', { kind: 'refuse', status: 503 });
  await end();
  expect(held()).toHaveLength(1);
  expect(state().toaster.toasts.at(-1)?.type).toBe('danger');
  repair();
  setOnline(true);
  await end();
  expect([held(), state().shifts.lastClosedShift]).toMatchObject([[], { shiftNo: 1, sale: 9 }]);
  await settled();
  expect(stored()).toMatchObject([{ shiftNo: 1, sale: 9, closed: expect.any(String) }]);
});

test('what is sold while the back office answers stays in the shift, and follows by itself', async () => {
  open(ADA);
  await settled();
  pay(ADA, 5);
  pay(ADA, 6);
  const seen = new Set<number | undefined>();
  const unsubscribe = till.subscribe(() => seen.add(held()[0]?.sale));
  await settled();
  unsubscribe();
  expect([[...seen], stored()]).toMatchObject([[11], [{ sale: 11 }]]);
});

test.each(['Socket/SHIFT_UPDATE', 'Shift/UPDATE_SHIFT'] as const)(
  'a correction of yesterday, by %s, opens no shift',
  (type) => {
    till.dispatch({ type, payload: [newShift({ shiftNo: 3, isPosShift: true, closed: actionTime() })] });
    expect(held()).toEqual([]);
    till.dispatch({ type, payload: [newShift({ shiftNo: 4, isPosShift: true })] });
    expect(held()).toMatchObject([{ shiftNo: 4 }]);
  },
);

test('news of a shift from elsewhere takes no sale out of it that the back office has not heard of', async () => {
  open(ADA);
  await settled();
  const hear = () =>
    till.dispatch({ type: 'Socket/SHIFT_UPDATE', payload: [{ ...(stored()[0] as ShiftRecord), inputCash: 20 }] });
  setOnline(false);
  pay(ADA, 5);
  hear();
  expect(held()).toMatchObject([{ sale: 5, inputCash: 0 }]);
  setOnline(true);
  await till.dispatch(syncUnsentShifts());
  hear();
  expect(held()).toMatchObject([{ sale: 5, inputCash: 20 }]);
});

test('a list of shifts that was written before the last sales arrived takes none of them away', async () => {
  open(ADA);
  await settled();
  office.disturbances.add('GET Shift', { kind: 'late', milliseconds: 300 }, 1);
  const loading = till.dispatch(loadShifts());
  await vi.waitFor(() => expect(office.requests.at(-1)?.request).toBe('GET Shift'));
  pay(ADA, 5);
  await settled();
  await loading;
  expect(held()).toMatchObject([{ sale: 5 }]);
  setOnline(false);
  pay(ADA, 6);
  await till.dispatch(loadShifts());
  expect(held()).toMatchObject([{ sale: 11 }]);
});

test('a sale whose answer was lost is sent again and counted once', async () => {
  open(ADA);
  await settled();
  office.disturbances.add('POST Shift', { kind: 'cutAfter' }, 1);
  pay(ADA, 5);
  await vi.waitFor(() => expect(stored()).toMatchObject([{ sale: 5 }]));
  await till.dispatch(syncUnsentShifts()).catch(() => {});
  await till.dispatch(loadShifts());
  await settled();
  expect([...stored(), ...held()]).toMatchObject([{ sale: 5 }, { sale: 5 }]);
});

test.each([
  ['refuses', 0],
  ['refuses in an answer of success', 1],
])('a change that the back office %s holds up no other', async (_how, times) => {
  open(ADA);
  await settled();
  if (times) {
    const disturbance = { kind: 'stranger', status: 200, body: '{"error":{"messages":[]}}' } as const;
    office.disturbances.add('POST Shift', disturbance, times);
  }
  const refused = { ...paid(ADA, 3)[0], shiftNo: -1 } as ShiftRecord;
  till.dispatch({ type: 'Shift/ADD_SHIFT_TO_OUTBOX', payload: [refused] });
  pay(ADA, 5);
  await vi.waitFor(() => expect(state().shifts.shiftsToSend).toMatchObject([{ shiftNo: -1 }]));
  expect(stored()).toMatchObject([{ sale: 5 }]);
});

test('a log-out first sends what a shift has taken, and warns while it has not', async () => {
  open(ADA);
  await settled();
  office.disturbances.add('POST Shift', { kind: 'refuse', status: 500 }, 1);
  till.dispatch({ type: 'Shift/ADD_SHIFT_TO_OUTBOX', payload: paid(ADA, 5) });
  await expect(till.dispatch(syncUnsentShifts())).rejects.toThrow();
  expect(isAllSent(state())).toBe(false);
  await till.dispatch(sendUnsentWork());
  expect(stored()).toMatchObject([{ sale: 5 }]);
  expect(isAllSent(state())).toBe(true);
});

test('a load neither drops a shift that is still unheard of nor brings back one that has ended', async () => {
  open(ADA, true);
  await settled();
  setOnline(false);
  const [posShift] = held();
  await till.dispatch(handleCloseShift({ ...(posShift as ShiftRecord), closed: actionTime() }));
  open(ADA, true);
  await till.dispatch(loadShifts());
  expect(held()).toMatchObject([{ shiftNo: 2 }]);
  setOnline(true);
  await till.dispatch(loadShifts());
  await settled();
  expect(held()).toMatchObject([{ shiftNo: 2 }]);
  office.tables.edit('shifts', '1-2', { shift: { ...(stored()[1] as ShiftRecord), closed: actionTime() } as never });
  await till.dispatch(loadShifts());
  expect(held()).toEqual([]);
});

test('a shift in which nobody has paid can end, though the back office leaves out its payments', async () => {
  const shift = { ...newShift({ shiftNo: 1, isPosShift: true, inputCash: 50 }), shiftPayments: null };
  office.tables.put('shifts', '1-1', { shift: shift as never, actionTimes: [] });
  await till.dispatch(loadShifts());
  expect(held().map(expectedCash)).toEqual([50]);
});
