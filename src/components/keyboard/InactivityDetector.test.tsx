// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { InactivityDetector } from './InactivityDetector';

// Must come before the drawing, since the detector sets its timer as soon as it is mounted.
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

// By the first check 18,999 ms have passed since mounting, but only 9,999 since the touch, which
// set the timer anew.
it('tells of inactivity ten seconds after the last touch, and of the next touch once', () => {
  const onAction = vi.fn();
  render(
    <InactivityDetector onAction={onAction}>
      <button type="button">Beer</button>
    </InactivityDetector>,
  );
  vi.advanceTimersByTime(9000);
  fireEvent.pointerDown(screen.getByText('Beer'));
  vi.advanceTimersByTime(9999);
  expect(onAction).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onAction.mock.calls).toEqual([[false]]);

  // A move without a pressed button is mere hovering and does not end the inactivity.
  fireEvent.pointerMove(screen.getByText('Beer'), { buttons: 0 });
  expect(onAction).toHaveBeenCalledOnce();
  fireEvent.pointerDown(screen.getByText('Beer'));
  fireEvent.pointerDown(screen.getByText('Beer'));
  expect(onAction.mock.calls).toEqual([[false], [true]]);
});

// The timer also runs while switched off. Without a new start at the switch, 900 + 900 ms would
// exceed the limit of 1000.
it('starts anew when it is switched on', () => {
  const onAction = vi.fn();
  const detector = (isActive: boolean) => (
    <InactivityDetector isActive={isActive} onAction={onAction} timeForInactivity={1000}>
      Bill
    </InactivityDetector>
  );
  const { rerender, unmount } = render(detector(false));
  vi.advanceTimersByTime(900);
  rerender(detector(true));
  vi.advanceTimersByTime(900);
  expect(onAction).not.toHaveBeenCalled();
  // 100 ms are left here; unmounting has to clear the timer, or it would still report.
  unmount();
  vi.advanceTimersByTime(1000);
  expect(onAction).not.toHaveBeenCalled();
});
