// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { dropStrayPresses } from './doublePress';
import { useAtRest } from './useAtRest';

// The fake clock covers what the hook reads, `performance.now()` and its interval, so seconds pass
// without real waiting.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] });
  dropStrayPresses();
});
afterEach(() => {
  // Unmounting comes first: the hook then clears its interval on the same fake clock that started
  // it.
  cleanup();
  vi.useRealTimers();
});

const wait = (time: number) => act(() => vi.advanceTimersByTime(time));

/** One product after the other, each a second after the one before. */
function press(times: number): void {
  for (let time = 0; time < times; time += 1) {
    const down = new MouseEvent('pointerdown', { bubbles: true, clientX: 100 * time });
    // The event's own time is replaced by the fake clock's, or the hook would compare two
    // unrelated clocks.
    document.body.dispatchEvent(Object.defineProperty(down, 'timeStamp', { value: performance.now() }));
    wait(1000);
  }
}

test('the page moves for a message, and back, when nobody is in the middle of an order', () => {
  const { result, rerender } = renderHook(useAtRest, { initialProps: false });
  const isMoved = () => result.current[0];
  for (const hasMessages of [true, false]) {
    press(1);
    rerender(hasMessages);
    press(5);
    expect(isMoved()).toBe(!hasMessages);
    wait(1000);
    expect(isMoved()).toBe(hasMessages);
  }
  press(1);
  rerender(true);
  // Eleven presses a second apart never leave a gap of 1500 ms, so what moves the page here is the
  // limit of ten seconds.
  press(11);
  expect(isMoved()).toBe(true);
  rerender(false);
  act(() => result.current[1]());
  expect(isMoved()).toBe(false);
});
