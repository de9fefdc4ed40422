// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import { provideService } from '@/core/services';
import { DesktopUpdateModal } from '@/features/updates/DesktopUpdateModal';
import { checkForWindowsUpdate } from '@/features/updates/operations';
import type { HostApi } from '../../../desktop/bridge/hostApi';
import { provideServices } from '../services';
import type { Shop } from '../testing/smallShop';
import { closeShop, openShop } from '../testing/smallShop';

const FEED = 'https://updates.example/stable';
const day = (from: number) => new Date(Date.now() + from * 86_400_000).toISOString();

let shop: Shop;
let isPaying: boolean;
let takeBack: () => void;
const events: Record<string, (told?: unknown) => void> = {};
const checkForUpdates = vi.fn();
const quitAndInstall = vi.fn();

const tell = (event: string, told?: unknown) => act(async () => events[event]?.(told));
const tracks = (data: object | null) =>
  shop.office.tables.put('fixedAnswers', 'UpdateTrack', { path: 'UpdateTrack', data });
const look = (isAsked?: boolean) => shop.till.dispatch(checkForWindowsUpdate(isAsked));

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 31, 12) });
  [checkForUpdates, quitAndInstall].map((mock) => mock.mockClear());
  shop = openShop();
  shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  const on = (event: string) => (listener: (told?: unknown) => void) => {
    events[event] = listener;
  };
  const autoUpdater = {
    ...{ checkForUpdates, quitAndInstall, removeAllListeners: vi.fn() },
    onUpdateAvailable: on('available'),
    onUpdateNotAvailable: on('none'),
    onUpdateDownloaded: on('downloaded'),
    onUpdateError: on('error'),
  };
  setHostApi({ platform: 'win32', autoUpdater } as unknown as HostApi);
  isPaying = false;
  takeBack = provideServices();
  provideService('isCardPaymentActive', () => isPaying);
  tracks({ updateTrack: { trackName: 'Stable', trackUrl: FEED } });
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <DesktopUpdateModal />
    </Provider>,
  );
});

afterEach(() => {
  cleanup();
  takeBack();
  setHostApi(undefined);
  closeShop();
  vi.useRealTimers();
});

test.each([
  ['on its last day', 0, 'https://updates.example/test'],
  ['not a day longer', -1, FEED],
])('a till that tries a version out follows it %s', async (_, from, feed) => {
  const tempTrack = { trackUrl: 'https://updates.example/test', trackExp: day(from) };
  tracks({ updateTrack: { trackUrl: FEED }, tempTrack });
  await act(() => look(true));
  expect(checkForUpdates).toHaveBeenCalledExactlyOnceWith(feed);
});

test('it restarts once the update is there, and not while a guest pays', async () => {
  await act(() => look(true));
  await tell('available', { version: '2.1.0' });
  screen.getByText('New version: 2.1.0');
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Update and restart' })));
  isPaying = true;
  await tell('downloaded', { version: '2.1.0' });
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect([quitAndInstall.mock.calls.length, screen.queryByRole('dialog')]).toEqual([0, null]);
  isPaying = false;
  await tell('downloaded', { version: '2.1.0' });
  shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  await act(async () => {});
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Update and restart' })));
  expect(quitAndInstall).toHaveBeenCalledOnce();
});

test('an update that cannot be installed is fetched again after an hour, or when somebody asks', async () => {
  const later = Date.now();
  vi.setSystemTime(later - 3_600_000);
  await act(() => look(true));
  await tell('error', 'broken package');
  await act(() => look());
  expect(checkForUpdates).toHaveBeenCalledTimes(1);
  await act(() => look(true));
  expect(checkForUpdates).toHaveBeenCalledTimes(2);
  await tell('error', 'broken package');
  vi.setSystemTime(later);
  await act(() => look());
  expect(checkForUpdates).toHaveBeenCalledTimes(3);
});
