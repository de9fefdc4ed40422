// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { combineReducers, legacy_createStore } from 'redux';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { toasterReducer } from '@/core/toaster/reducer';
import { clearToaster } from '@/core/toaster/toaster';
import type { Toaster } from '@/core/toaster/types';
import { MessageLine } from './MessageLine';
import { ToasterHost } from './ToasterHost';

/**
 * The real reducer, so that raising and clearing take the same way through the store as in the
 * program.
 */
const makeStore = () => legacy_createStore(combineReducers({ toaster: toasterReducer }));
let store: ReturnType<typeof makeStore>;

const raise = (toast: Partial<Toaster>): void => {
  const record: Toaster = { id: 'a', type: 'normal', message: 'Saved', ...toast };
  // `act` makes React draw the change, and run its effects, before the test goes on.
  act(() => {
    store.dispatch({ type: 'TOASTER_APPEAR', toast: record });
  });
};
const pass = (time: number): void =>
  act(() => {
    vi.advanceTimersByTime(time);
  });

beforeEach(() => {
  vi.useFakeTimers();
  // A new store for each test, or toasts left over from one would show in the next.
  store = makeStore();
  render(
    <Provider store={store}>
      <MessageLine top={0} />
      <ToasterHost isRoot />
    </Provider>,
  );
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it.each([
  [undefined, 3000],
  [500, 500],
])('takes a toast of %s ms away after %i ms and its fading', (duration, time) => {
  const onClose = vi.fn();
  // An undefined duration is spread into the record as such, which makes the toast fall back on
  // its own 3000.
  raise({ duration, onClose });
  // A step of its own: the fade timer is set in an effect that runs once this step is drawn.
  // Passing all the time at once would start the fade too late. With 3000, the toast is still
  // there at 3249 and gone at 3250.
  pass(time);
  pass(249);
  expect(screen.queryByText('Saved')).not.toBeNull();
  pass(1);
  expect(screen.queryByText('Saved')).toBeNull();
  expect(store.getState().toaster.toasts).toEqual([]);
  expect(onClose).toHaveBeenCalledOnce();
});

it('keeps a toast without a time until somebody closes it', () => {
  const onClose = vi.fn();
  raise({ duration: 0, onClose });
  pass(60_000);
  // This button is the message line, and pressing it opens the list in which the close button
  // stands.
  fireEvent.click(screen.getByRole('button', { name: 'Saved' }));
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  expect(screen.queryByText('Saved')).toBeNull();
  expect(onClose).toHaveBeenCalledOnce();
});

it('presses a toast only when it leads somewhere, and tells its owner of an end by another hand', () => {
  const [onPress, onClose] = [vi.fn(), vi.fn()];
  raise({ id: 'order', onPress, onClose });
  // Without an `onPress` the toast would have no button of this name, and the query would throw.
  fireEvent.click(screen.getByRole('button', { name: 'Saved' }));
  expect(onPress.mock.calls).toEqual([['order']]);
  act(() => {
    // Cleared through the store and not by the toast itself, yet the owner must still hear of it.
    store.dispatch(clearToaster('order'));
  });
  expect(onClose).toHaveBeenCalledOnce();
});

it('rests while a sheet or a large dialog shows the toasts', () => {
  raise({});
  // A host without `isRoot` counts as a presented one for as long as it is mounted.
  const inDialog = render(
    <Provider store={store}>
      <ToasterHost />
    </Provider>,
  );
  // `screen` looks through the whole body, both hosts included, so a single match means that the
  // root has stopped drawing.
  expect(screen.getAllByText('Saved')).toHaveLength(1);
  expect(inDialog.container.textContent).toContain('Saved');
  inDialog.unmount();
  // The one match is now the root's, which has taken up the toast again.
  expect(screen.getAllByText('Saved')).toHaveLength(1);
});
