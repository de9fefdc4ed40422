/*
 * Drives the toast actions and thunks through the toaster reducer, held in a small hand-made
 * store. `showToaster` finds that store through the holder, so each test puts one in place first
 * and takes it away afterwards. The timers are fake, which lets the ten seconds of the VAT warning
 * pass at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AnyAction, Dispatch } from '@/core/store/actions';
import { holdStore, store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { muteEstVatChangeToaster, showEstVatChangeWarning, unMuteEstVatChangeToaster } from './estVatWarning';
import { toasterReducer } from './reducer';
import { clearToaster, showToaster, toaster } from './toaster';

beforeEach(() => {
  vi.useFakeTimers();
  // Built anew for each test, so that neither toasts nor the muted flag pass from one to the next.
  let state = toasterReducer(undefined, { type: 'LOG_OUT' });
  const getState = () => ({ toaster: state }) as RootState;
  const dispatch = ((action: AnyAction | ThunkAction<unknown>) => {
    // A thunk gets this same `dispatch`, and what it returns is handed back: that is how
    // `showToaster` comes by the id of its toast.
    if (typeof action === 'function') return action(dispatch, getState);
    state = toasterReducer(state, action);
    return action;
  }) as Dispatch;
  holdStore({ getState, dispatch, subscribe: () => () => {} });
});

afterEach(() => {
  holdStore(null);
  vi.useRealTimers();
});

const shown = () => store.getState().toaster.toasts;
const warns = () => store.getState().toaster.estVatChangeWarningVisible;

test('says a key in words, a text as it is, and each of them once for each call', () => {
  const first = showToaster('labels.scale.waitingOnWeight', { placement: 'top', duration: 15_000 });
  const second = showToaster('Pardon, %{name}?', { disableTranslate: true, type: 'error' });
  showToaster('labels.inactivityWarning', { i18nOptions: { seconds: 7 }, type: 'warning' });
  // The wording depends on the language, so the first message is only checked for no longer being
  // a key. "error" has become "danger" on the way.
  expect(shown()).toMatchObject([
    { id: first, message: expect.not.stringContaining('labels.'), type: 'normal', duration: 15_000 },
    { id: second, message: 'Pardon, %{name}?', type: 'danger' },
    { message: expect.stringContaining('7'), type: 'warning' },
  ]);
  store.dispatch(clearToaster(first));
  // The id is already gone here; clearing it again must leave the other two toasts alone.
  store.dispatch(clearToaster(first));
  expect(shown().map(({ id }) => id)).toEqual([second, expect.any(String)]);
});

test.each([
  [{ duration: 500 }, 0, 0],
  [{ duration: 500 }, undefined, 500],
  [{}, undefined, undefined],
])('stays for the time of its last argument, else of its options: %j %j', (options, duration, expected) => {
  // A 0 as last argument is a value and beats the 500 of the options; only `undefined` lets the
  // parameter's default read `options.duration`.
  store.dispatch(toaster('a', true, {}, 'normal', options, duration));
  expect(shown()[0]?.duration).toBe(expected);
});

test('warns of the old VAT rate until ten seconds after the last such row, and not while muted', () => {
  store.dispatch(showEstVatChangeWarning());
  vi.advanceTimersByTime(9000);
  store.dispatch(showEstVatChangeWarning());
  vi.advanceTimersByTime(9000);
  // 18 seconds in: the first row's time ended at 10, but the second came at 9 and holds the
  // warning until 19.
  expect(warns()).toBe(true);
  vi.advanceTimersByTime(1000);
  expect(warns()).toBe(false);

  store.dispatch(showEstVatChangeWarning());
  store.dispatch(muteEstVatChangeToaster());
  store.dispatch(showEstVatChangeWarning());
  expect(warns()).toBe(false);
  store.dispatch(unMuteEstVatChangeToaster());
  store.dispatch(showEstVatChangeWarning());
  expect(warns()).toBe(true);
});
