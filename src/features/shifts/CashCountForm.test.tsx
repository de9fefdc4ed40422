// @vitest-environment jsdom
import { act, cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CashCountForm } from './CashCountForm';

const onConfirm = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  const state = {
    config: { defaultCurrency: { currencyCode: 'EUR' } },
    devices: { list: [] },
    translations: {},
    waiter: {},
  };
  render(
    <Provider store={legacy_createStore(() => state)}>
      <CashCountForm
        title="labels.shifts.endWaiterShift"
        sumLabel="labels.shifts.enterShiftMoney"
        actionLabel="labels.shifts.endShift"
        onConfirm={onConfirm}
      />
    </Provider>,
  );
  const sum = screen.getByTestId('passwordInput');
  fireEvent.change(sum, { target: { value: '150' } });
  sum.focus();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

let pressedAt: number;

/** Keys that each come so long after the one before, into whatever has the focus by then. */
function press(keys: readonly string[], pace: number): void {
  for (const key of keys) {
    act(() => vi.advanceTimersByTime(pace));
    pressedAt += pace;
    const target = document.activeElement ?? document.body;
    const event = createEvent.keyDown(target, { key });
    Object.defineProperty(event, 'timeStamp', { value: pressedAt });
    const isLeftToBrowser = fireEvent(target, event);
    if (isLeftToBrowser && key === 'Enter' && target instanceof HTMLButtonElement) fireEvent.click(target);
  }
}

test.each<[string, [keys: string[], pace: number][], number]>([
  ['Enter after the sum only leads to the button', [], 0],
  ['Enter pressed twice does no more', [[['Enter'], 80]], 0],
  ['whoever presses it there means it', [[['Enter'], 400]], 1],
  ['a code that a slow reader types is no press', [[[...'40112', 'Enter'], 150]], 0],
  [
    'nor is one that begins with Enter',
    [
      [['Enter'], 400],
      [[...'40112', 'Enter'], 5],
    ],
    0,
  ],
])('%s', async (_, later, ended) => {
  pressedAt = new Event('focus').timeStamp;
  press(['Enter'], 10);
  expect(document.activeElement).toBe(screen.getByTestId('startShiftButton'));
  for (const [keys, pace] of later) press(keys, pace);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(onConfirm.mock.calls).toEqual(Array(ended).fill([150]));
});
