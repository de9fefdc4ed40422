import 'fake-indexeddb/auto';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { PosAction } from '@/core/constants/posActions';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { KeptState } from '@/core/store/entries';
import { stateEntries } from '@/core/store/entries';
import { holdStore } from '@/core/store/holder';
import type { Middleware } from '@/core/store/middleware';
import { sha256 } from '@/core/utils/sha256';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import { newInvoiceMarks } from '@/features/invoice/rules/marks';
import type { KdsOrder, KdsOrderRow } from '@/features/kds/types';
import { selectWaiter } from '@/features/login/operations/logIn';
import { middlewares } from '../middlewares';
import { keptSlices } from '../persistence';
import { makeStore } from '../store';

async function startTill(disk: Disk, first: readonly Middleware[] = []) {
  const till = makeStore({
    entries: memoryEntries(disk),
    afterPaint: (run) => void setImmediate(run),
    middlewares: [...first, ...middlewares],
    log: () => {},
  });
  holdStore(till);
  await till.restore();
  return till;
}

afterEach(() => holdStore(null));

test('stored fields go over the first ones, one level deep, and nothing passing comes back', async () => {
  const till = await startTill(
    new Map([
      ['cashpoint/assigned', '{"cashpointId":5}'],
      ['cashpoint/deviceActivationFetching', 'true'],
      ['cashpoint/laterVersion', '"kept"'],
      ['toaster/toasts', '[{"id":"old"}]'],
      ['session/dataFetching', 'true'],
    ]),
  );
  const { cashpoint, toaster, session } = till.getState();
  expect(cashpoint).toMatchObject({
    assigned: { cashpointId: 5 },
    deviceActivationFetching: false,
    laterVersion: 'kept',
    cashPoints: [],
  });
  expect([toaster.toasts, session.dataFetching, session.rehydrated]).toEqual([[], false, true]);
});

test('the waiters are back before the bills, and until those are nothing is changed, logged or written', async () => {
  const disk: Disk = new Map([
    ['user/users', JSON.stringify([{ vxUserId: 11, userGid: 1, hash: await sha256('1111') }])],
    ['user/groups', '[{"userGroupId":1,"posRights":{"Login":true}}]'],
    ['invoices/headers/7', '{"invoiceNo":7}'],
    ['counters/invoiceNo', '8'],
  ]);
  const before = new Map(disk);
  const entries = memoryEntries(disk);
  let readRest = (): void => {};
  const isRead = new Promise<void>((resolve) => {
    readRest = resolve;
  });
  const till = makeStore({
    entries: { ...entries, readAll: (take) => isRead.then(() => entries.readAll(take)) },
    afterPaint: (run) => void setImmediate(run),
    log: () => {},
  });
  holdStore(till);
  const restored = till.restore();
  await vi.waitFor(() => expect(till.getState().user.users).toHaveLength(1));
  const loggedIn = till.dispatch(selectWaiter({ vxUserId: 11 }, '1111'));
  till.dispatch({ type: 'Counters/SUCCESS_LOAD_INITIAL', data: { invoiceNo: 1 } });
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(till.getState()).toMatchObject({ counters: { invoiceNo: null }, waiter: { activeWaiter: null } });
  expect(disk).toEqual(before);

  readRest();
  await Promise.all([restored, loggedIn]);
  const { counters, waiter, invoices, logs } = till.getState();
  expect([counters.invoiceNo, waiter.activeWaiter?.vxUserId, invoices.headers.has(7)]).toEqual([8, 11, true]);
  expect(logs.list.map(({ actionCode }) => actionCode)).toContain(PosAction.logIn);
});

test('a log-out empties every slice here and on the disk, but not the outbox', async () => {
  const disk: Disk = new Map([['cashpoint/assigned', '{"cashpointId":5}']]);
  const till = await startTill(disk);
  till.dispatch({ type: 'DATA_RELOAD', meta: { offline: { effect: { isDataReload: true } } } });
  till.dispatch({ type: 'LOG_OUT' });
  await till.saved();
  expect(till.getState().session.rehydrated).toBe(true);
  expect(till.getState().cashpoint.assigned).toBeNull();
  expect(till.getState().offline.outbox).toHaveLength(1);
  expect(disk.get('cashpoint/assigned')).toBe('null');
});

test('who listens is told once of an action and all that it sets off, and not when nothing changed', async () => {
  const echo: Middleware =
    ({ dispatch }) =>
    (next) =>
    (action) => {
      const result = next(action);
      if (typeof action !== 'function' && action.type === 'LOGIN_REQUEST') dispatch({ type: 'LOGIN_FAIL' });
      return result;
    };
  const till = await startTill(new Map(), [echo]);
  const told = vi.fn();
  till.subscribe(told);
  till.dispatch({ type: 'Invoice/LOAD_REQUEST' });
  till.dispatch({ type: 'Invoice/LOAD_REQUEST' });
  expect(told).toHaveBeenCalledTimes(1);
  till.dispatch({ type: 'LOGIN_REQUEST' });
  till.dispatch((dispatch) => {
    dispatch({ type: 'SOCKET_STATUS', status: 'starting' });
    dispatch({ type: 'SOCKET_STATUS', status: 'connected' });
  });
  expect(told).toHaveBeenCalledTimes(3);
});

/** Bills from number 7 on. */
const fromSeven = (bills: unknown[]) => new Map(bills.map((bill, at) => [7 + at, bill]));

describe('what is kept', () => {
  test.each<[string, KeptState, KeptState]>([
    [
      'bills and rows that were being sent count as changed',
      {
        invoices: {
          headers: fromSeven([
            { own: { fetching: true, isEdited: false } },
            { own: { fetching: false, isEdited: false } },
          ]),
        },
        invoiceRows: { list: fromSeven([[{ own: { fetching: true } }, { own: {} }]]) },
      },
      {
        invoices: {
          headers: fromSeven([
            { own: { fetching: false, isEdited: true } },
            { own: { fetching: false, isEdited: false } },
          ]),
        },
        invoiceRows: { list: fromSeven([[{ own: { fetching: false, isEdited: true } }, { own: {} }]]) },
      },
    ],
    [
      'bills once kept as a list are found by number',
      { invoices: { list: [{ invoiceNo: 7 }] } },
      { invoices: { headers: fromSeven([{ invoiceNo: 7, own: newInvoiceMarks() }]) } },
    ],
    [
      'nobody is paying, and the terminal can still be asked about its last sale',
      { payment: { root: { active: true, paymentType: 4, transactionId: 'T1' }, terminal: { status: 'PIN', sum: 5 } } },
      {
        payment: {
          root: expect.objectContaining({ active: false, paymentType: null, transactionId: 'T1' }),
          terminal: expect.objectContaining({ status: '', sum: 5 }),
        },
      },
    ],
  ])('after a restart %s', (_, stored, restored) => {
    expect(stateEntries(keptSlices).restore(stored)).toEqual(restored);
  });

  test('a start after a quiet end writes no bill again', () => {
    const entries = stateEntries(keptSlices);
    const stored = {
      invoices: { headers: fromSeven([initialInvoice()]) },
      invoiceRows: { list: fromSeven([[initialRow()]]) },
    };
    expect(entries.changes(stored, entries.restore(stored))).toEqual({ put: new Map(), remove: [] });
  });

  test('one more order for the kitchen writes few of the many that nobody has taken away, a load without news none', async () => {
    const { dispatch, getState } = await startTill(new Map());
    const written = (type: 'KDS/SOCKET_KDS_INSERT' | 'KDS/LOAD_KDS_ORDERS_SUCCESS', orderIds: readonly number[]) => {
      const before = getState() as unknown as KeptState;
      const addedTime = '2026-12-31T18:00:00.000+02:00';
      const kdsOrders = orderIds.map((orderId) => ({ orderId, invoice: orderId, addedTime }) as KdsOrder);
      const kdsOrderRows = kdsOrders.map(
        (order) => ({ ...order, rowId: 1, productName: 'Soup', quantity: 1 }) as KdsOrderRow,
      );
      dispatch({ type, kdsOrders, kdsOrderRows });
      const { put } = stateEntries(keptSlices).changes(before, getState() as unknown as KeptState);
      return [...put.values()].join('').length;
    };
    const many = Array.from({ length: 3600 }, (_, orderId) => orderId);
    const all = written('KDS/SOCKET_KDS_INSERT', many);
    expect(written('KDS/SOCKET_KDS_INSERT', [3600])).toBeLessThan(all / 10);
    expect(written('KDS/LOAD_KDS_ORDERS_SUCCESS', [...many, 3600])).toBe(0);
  });

  test('every field that has parts is one of its slice', async () => {
    const state = (await startTill(new Map())).getState() as unknown as KeptState;
    const fields = Object.entries(keptSlices.slices).flatMap(([slice, { parts = {}, only = [], ends = [] }]) =>
      state[slice] ? [...Object.keys(parts), ...only, ...ends].map((field) => [slice, field] as const) : [],
    );
    expect(fields.filter(([slice, field]) => !(field in (state[slice] ?? {})))).toEqual([]);
  });
});
