import { expect, test } from 'vitest';
import type { RootState } from '@/core/store/state';
import { tillState } from './TopBar';

const till = (isLoggedIn: boolean, online: boolean, superUser: object | null, heldData: object | null = null) =>
  ({
    auth: { user: isLoggedIn ? { refresh: { exp: Number.MAX_SAFE_INTEGER } } : null },
    offline: { online },
    session: { heldData },
    waiter: { superUser, activeWaiter: null, loggedInAsManager: false },
  }) as unknown as RootState;

test.each([
  ['nobody has set it up yet', till(false, false, {}), 'usual'],
  ['it is offline, though a manager is there', till(true, false, {}), 'offline'],
  ['only all data are loaded anew', till(true, false, null, {}), 'usual'],
  ['a manager is there', till(true, true, {}), 'manager'],
  ['all is well', till(true, true, null), 'usual'],
])('the bar tells that %s', (_, state, told) => {
  expect(tillState(state)).toBe(told);
});
