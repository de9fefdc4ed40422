import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import type { HostApi } from '../../../desktop/bridge/hostApi';
import type { PushMessage } from '../../../desktop/bridge/records';
import { receivePushMessages } from '../pushMessages';

const inAnHour = Date.now() / 1000 + 3600;
const anna = { firstName: 'Anna', lastName: 'Tamm' };

let state: { auth: object; waiter: object; kds: { filters: { notifyForCurrentUserOnly: boolean } } };
const dispatch = vi.fn();
const show = vi.fn(async () => {});
const events: Record<string, (told: never) => void> = {};

const push = (data: object) => events.message?.({ persistentId: '1', data } as PushMessage as never);
const shown = () => show.mock.calls.flat();

beforeEach(() => {
  show.mockClear();
  state = {
    auth: { user: { refresh: { exp: inAnHour } } },
    waiter: { activeWaiter: anna },
    kds: { filters: { notifyForCurrentUserOnly: true } },
  };
  holdStore({ getState: () => state, dispatch } as unknown as Store);
  const on = (event: string) => (listener: (told: never) => void) => {
    events[event] = listener;
  };
  const pushNotifications = {
    ...{ onToken: on('token'), onMessage: on('message'), onError: on('error'), onNotificationClick: on('click') },
    ...{ start: async () => 'token', stop: async () => {}, removeAllListeners: vi.fn() },
    showLocalNotification: show,
  };
  setHostApi({ pushNotifications } as unknown as HostApi);
  receivePushMessages();
});

afterEach(() => {
  setHostApi(undefined);
  holdStore(null);
});

const dish = { category: 'kds', title: 'Table 5', body: 'Soup is ready', invoice: 7 };

test.each([
  ['a dish of their own', { ...dish, vxUserName: 'Anna\tTamm' }, ['Table 5', 'Soup is ready']],
  ['no dish of a colleague', { ...dish, vxUserName: 'Anna Tamm' }, null],
  ['a new order from the web', { category: 'sharedOrders', title: 'New order' }, ['New order', 'New order']],
  ['nothing of an unknown kind', { ...dish, category: 'weather' }, null],
])('a waiter hears of %s', (_, data, expected) => {
  push(data);
  expect(shown()).toEqual(expected ? [expect.objectContaining({ title: expected[0], body: expected[1] })] : []);
});

test('a device that no company uses any more tells nobody what its last one cooks', () => {
  state.auth = { user: null };
  push({ ...dish, vxUserName: 'Anna\tTamm' });
  expect(shown()).toEqual([]);
});

test('a press on a message leads to what it tells of', () => {
  events.click?.({ type: 'sharedOrders' } as never);
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ to: 'WebOrders' }));
});
