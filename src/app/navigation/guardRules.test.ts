import { expect, test } from 'vitest';
import type { ShiftFlags } from './guardRules';
import { requestedMove, shiftGate, startRoute } from './guardRules';

test.each([
  [{ isLoggedIn: false, cashpointId: 12, activeWaiterId: 3 }, '/identityAuthentication'],
  [{ isLoggedIn: true, cashpointId: undefined, activeWaiterId: null }, '/deviceActivation'],
  [{ isLoggedIn: true, cashpointId: 12, activeWaiterId: null }, '/users'],
  [{ isLoggedIn: true, cashpointId: 12, activeWaiterId: 3 }, '/postLogin/bills'],
])('%o begins at %s', (standing, path) => {
  expect(startRoute(standing).to).toBe(path);
});

test.each([
  ['KDS', true, '/postLogin/kds'],
  ['KDS', false, '/kds'],
  ['WebOrders', true, '/postLogin/webOrders'],
  ['WebOrders', false, undefined],
  ['/postLogin/webOrders/17', true, '/postLogin/webOrders/17'],
  ['/postLogin/weborders/17', true, undefined],
])('a request for %s (waiter active: %s) leads to %s', (redirectTo, isWaiterActive, path) => {
  expect(requestedMove(redirectTo, null, isWaiterActive)?.to).toBe(path);
});

const none: ShiftFlags = {
  isPosShiftOpen: false,
  isWaiterShiftOpen: false,
  isPosShiftMode: false,
  isShiftEndDialogShown: false,
};
const posMode = { ...none, isPosShiftMode: true };
const START = '/postLogin/shiftStart';
const BILLS = '/postLogin/bills';

test.each<[string, ShiftFlags, string, [string, boolean] | string | null]>([
  ['no shift at all', none, BILLS, [START, false]],
  ['no shift, on a bill', none, '/invoice/12000001', [START, false]],
  ['no shift, on another page', none, '/actions/settings', null],
  ['the till has none, the waiter has one', { ...posMode, isWaiterShiftOpen: true }, BILLS, [START, true]],
  ['the till has one, the waiter none', { ...posMode, isPosShiftOpen: true }, BILLS, [START, false]],
  ['the shift is being ended', { ...none, isShiftEndDialogShown: true }, BILLS, null],
  ['the shift has just been opened', { ...none, isWaiterShiftOpen: true }, START, BILLS],
  ['the shift has just been opened on a phone', { ...none, isWaiterShiftOpen: true }, '/actions/shiftStart', BILLS],
])('%s', (_case, flags, pathname, expected) => {
  const move = shiftGate(flags, flags, pathname, false, { posShift: true, waiterShift: false });
  if (!Array.isArray(expected)) {
    expect(move?.to ?? null).toBe(expected);
    return;
  }
  const [to, isPosShift] = expected;
  expect(move).toEqual({ to, state: { isShiftStart: true, isPosShift, zeroSumStart: !isPosShift } });
});

test('a shift that ends while its waiter stands on another page leads to the start of the next', () => {
  const before = { ...none, isWaiterShiftOpen: true };
  expect(shiftGate(none, before, '/actions/shifts', true, { posShift: false, waiterShift: false })?.to).toBe(
    '/actions/shiftStart',
  );
});
