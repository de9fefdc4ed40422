/*
 * Drives a BackgroundWorker through made-up app states and checks what it tells the hub and which
 * bill thunks it dispatches. tillIn builds the worker over a fake app state source, a store that
 * simply calls the thunk it gets, and a socket manager whose emit is a mock; the tests then push
 * states in through the returned become. Timers are fake, so the wait before sending passes by
 * advancing the clock. The service mocks and the payment flag are shared by the tests and reset
 * before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setTransport } from './api/http';
import { BackgroundWorker } from './backgroundWorker';
import type { SocketManager } from './hub/socket';
import { holdSocketManager } from './hub/socket';
import type { AppState } from './platform/appState';
import { setKeyValueEntries } from './platform/keyValueStore';
import { memoryEntries } from './platform/memoryEntries';
import { provideService } from './services';
import type { Store } from './store/holder';
import { holdStore } from './store/holder';

const told = vi.fn();
const loadInvoices = vi.fn(async () => {});
const sendPendingInvoices = vi.fn(async () => {});
let paying = false;
let withdraw: (() => void)[] = [];

/**
 * The platform is android, so sending waits for a timer, and a bill is open, so that leaving and
 * returning have something to tell the hub.
 */
function tillIn(first: AppState, online = true) {
  // Replaced by the worker's own listener once its constructor subscribes; a call to become before
  // that would go nowhere.
  let change = (_state: AppState): void => {};
  const source = {
    current: () => first,
    subscribe: (listener: (state: AppState) => void) => {
      change = listener;
      return () => {};
    },
  };
  const store = {
    getState: () => ({ offline: { online }, config: {} }),
    dispatch: (thunk: () => unknown) => thunk(),
  } as unknown as Store;
  holdStore(store);
  // Answers each request with 200, so that refreshInvoices gets past askAlive to the load.
  setTransport(async (config) => ({ data: {}, status: 200, statusText: '', headers: {}, config }));
  setKeyValueEntries(memoryEntries(new Map()));
  holdSocketManager({ emit: told } as unknown as SocketManager);
  const worker = new BackgroundWorker(store, source, 'android');
  worker.setCurrentlyOpenedInvoice(12000001);
  return { worker, become: (...states: AppState[]) => states.forEach((state) => void change(state)) };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  paying = false;
  withdraw = [
    provideService('loadInvoices', () => loadInvoices),
    provideService('sendPendingInvoices', () => sendPendingInvoices),
    provideService('isCardPaymentActive', () => paying),
  ];
});
afterEach(() => {
  for (const back of withdraw) back();
  holdStore(null);
  vi.useRealTimers();
});

test('in the background the bill is free for others and unsent bills go out; on return it is taken again', async () => {
  const { become } = tillIn('active');
  // Only the step out of active counts as leaving; inactive to background is no second departure,
  // hence a single CloseInvoice.
  become('inactive', 'background');
  expect(told.mock.calls.map(([method]) => method)).toEqual(['CloseInvoice']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(sendPendingInvoices).toHaveBeenCalledTimes(1);
  become('active');
  expect(told).toHaveBeenLastCalledWith('OpenInvoice', 12000001);
  expect(loadInvoices).not.toHaveBeenCalled();
});

test('back within the second nothing is sent; a till that thought itself offline fetches the bills', async () => {
  const { become } = tillIn('active', false);
  // Both states arrive before the fake clock moves, so the return clears the timer before it can
  // send.
  become('background', 'active');
  await vi.advanceTimersByTimeAsync(5000);
  expect(sendPendingInvoices).not.toHaveBeenCalled();
  expect(loadInvoices).toHaveBeenCalledTimes(1);
});

test.each<[string, AppState, boolean]>([
  ['a card payment runs', 'active', true],
  ['it was started in the background', 'inactive', false],
])('the bill stays with the till when %s', async (_when, first, cardPayment) => {
  paying = cardPayment;
  const { become } = tillIn(first);
  // In the second case the step goes from inactive to background, which never leaves active and so
  // starts nothing.
  become('background');
  await vi.advanceTimersByTimeAsync(5000);
  expect(told).not.toHaveBeenCalled();
  expect(sendPendingInvoices).not.toHaveBeenCalled();
});

test('while a system question is up nothing is noticed, and a subscriber that fails harms no other', () => {
  const { worker, become } = tillIn('active');
  const heard = vi.fn();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  worker.subscribeToAppStateChange('broken', () => {
    throw new Error('broken');
  });
  worker.subscribeToAppStateChange('openInvoice', heard);
  worker.pauseWorker();
  // Neither state is remembered during the pause, so the background that follows resumeWorker is
  // again a departure from active.
  become('background', 'active');
  expect(heard).not.toHaveBeenCalled();
  worker.resumeWorker();
  become('background');
  expect(heard.mock.calls).toEqual([['background']]);
});
