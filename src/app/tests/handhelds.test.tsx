// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.hoisted(() => {
  Object.assign(globalThis, { handheldPlatform: 'android', handheldPlatformVersion: '33' });
});

import { ModuleId } from '@/core/constants/moduleIds';
import { browserDevice } from '@/core/platform/browserDevice';
import type { PushClient, PushedPayload } from '@/core/platform/pushClient';
import type { TillShell } from '@/core/platform/shell';
import type { Cashpoint } from '@/features/cashpoint/types';
import { TopBar } from '@/features/statusBar/TopBar';
import { AppUpdateModal } from '@/features/updates/AppUpdateModal';
import { leavePushTopics, registerForPushMessages, renewPushTopic } from '../handheldPush';
import type { StartedTill } from '../testing/startTill';
import { startTill } from '../testing/startTill';

let started: StartedTill;
let tell: Record<'message' | 'press', (payload: PushedPayload) => void>;
const setSystemBar = vi.fn();
const client = {
  listen: (_icon: string, on: typeof tell) => {
    tell = on;
  },
  register: vi.fn(async () => 'token'),
  isRegistered: async () => true,
  subscribe: vi.fn(async () => {}),
  unsubscribe: vi.fn(async () => {}),
  notify: vi.fn(),
} satisfies PushClient;

let shell: TillShell;
const madeBy = (maker: string) => {
  shell.deviceService = {
    ...browserDevice,
    manufacturer: async () => maker,
    watchNetwork: (listener) => {
      listener({ type: 'wifi', strength: 80 });
      return () => {};
    },
    setSystemBar,
  };
};

beforeEach(async () => {
  started = await startTill();
  shell = { pushClient: client };
  globalThis.tillShell = shell;
  madeBy('topwise');
  const data = { pushyActive: { booleanValue: true }, ENABLEWEBORDERS: { booleanValue: true } };
  started.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data });
  await started.till.dispatch(registerForPushMessages());
});

afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  vi.clearAllMocks();
  await started.stop();
});

const draw = (content: React.ReactNode) =>
  render(<Provider store={started.till as unknown as ReduxStore}>{content}</Provider>);

const order = { category: 'sharedOrders', title: 'New order', invoice: 7 };

/** A finger on the bar, and 150 pixels further down off it. */
function pull(element: HTMLElement, to: number): void {
  element.setPointerCapture = () => {};
  fireEvent.pointerDown(element, { clientY: 10 });
  fireEvent.pointerUp(element, { clientY: to });
}

test('where the system’s bar is hidden, ours shows a message for a moment and keeps it in its drawer', async () => {
  draw(<TopBar>bills</TopBar>);
  const bar = await screen.findByTestId('ownStatusBar');
  await vi.waitFor(() => expect(setSystemBar).toHaveBeenLastCalledWith(null));
  act(() => tell.message(order));
  expect((await screen.findByRole('alert')).textContent).toContain('New order');
  pull(bar, 100);
  expect(screen.queryByTestId('statusBarDrawer')).toBeNull();
  pull(bar, 160);
  fireEvent.click(screen.getByTestId('pushNotification'));
  expect(screen.queryByTestId('statusBarDrawer')).toBeNull();
  expect(started.till.getState()).toMatchObject({
    navigation: { redirectTo: 'WebOrders' },
    pushNotifications: { notifications: [] },
  });
});

test('a message from before a restart is in the drawer, and not told as new', async () => {
  const { till } = started;
  const old = { id: 1, title: 'New order', message: 'New order', metadata: order };
  till.dispatch({ type: 'persist/FIRST_SCREEN', payload: {}, waiting: ['pushNotifications'] });
  draw(<TopBar>bills</TopBar>);
  const bar = await screen.findByTestId('ownStatusBar');
  act(
    () => void till.dispatch({ type: 'persist/REHYDRATE', payload: { pushNotifications: { notifications: [old] } } }),
  );
  expect(screen.queryByRole('alert')).toBeNull();
  pull(bar, 160);
  expect(screen.getByTestId('pushNotification').textContent).toContain('New order');
});

test('where a strip stands in place of our bar, the system shows the message', async () => {
  started.till.dispatch({ type: 'SET_CONFIG', path: ['statusBubbleVisible'], value: true });
  tell.message(order);
  await vi.waitFor(() => expect(client.notify).toHaveBeenCalledOnce());
});

test('elsewhere the system shows the message, and its bar the state of the till', async () => {
  madeBy('Sunmi');
  draw(<TopBar>bills</TopBar>);
  const usual = setSystemBar.mock.lastCall?.[0];
  act(() => void started.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } }));
  expect(setSystemBar.mock.lastCall?.[0]).not.toBe(usual);
  tell.message(order);
  await vi.waitFor(() => expect(client.notify).toHaveBeenCalledWith('New order', 'New order', order));
  tell.message('garbled');
  started.till.dispatch({ type: 'LOG_OUT' });
  tell.message(order);
  await new Promise((resolve) => setTimeout(resolve));
  expect(client.notify).toHaveBeenCalledOnce();
});

test('the device hears what its company’s space hears, until it is logged out', async () => {
  const { till } = started;
  const assignedCashpoint = { ...till.getState().cashpoint.assigned, sharedSpaceId: 5 } as Cashpoint;
  till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint } });
  till.dispatch({ type: 'Modules/GET_SUCCESS', modules: [{ moduleId: ModuleId.kds, active: true }] });
  till.dispatch(renewPushTopic());
  await vi.waitFor(() => expect(client.subscribe).toHaveBeenCalledWith('TERN_5'));
  await leavePushTopics();
  expect(client.unsubscribe).toHaveBeenLastCalledWith('*');
});

test.each([
  ['Sunmi', 'com.android.vending', true],
  ['Sunmi', 'somebody.else', false],
  ['Ingenico', 'com.android.vending', false],
])('a device by %s, served by %s, is led to a newer version: %s', async (maker, installer, isLed) => {
  madeBy(maker);
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const checkVersion = vi.fn(async () => ({ isNeeded: true, latestVersion: '3.0.0', storeUrl: 'market://till' }));
  shell.appStore = { installer: async () => installer, checkVersion, canOpen: async () => true };
  draw(<AppUpdateModal />);
  if (isLed) {
    await screen.findByText('New version: 3.0.0');
    fireEvent.click(screen.getByRole('button', { name: 'Download' }));
    expect(open).toHaveBeenCalledWith('market://till', '_blank', 'noopener');
  } else await new Promise((resolve) => setTimeout(resolve, 20));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(checkVersion).toHaveBeenCalledTimes(isLed ? 1 : 0);
});
