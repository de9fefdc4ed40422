// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PlainTranslationKey } from '@/translations/key';
import { Button } from '../buttons/Button';
import { ConfirmModal } from '../dialogs/ConfirmModal';
import { dropStrayPresses } from './doublePress';
import { Pressable } from './Pressable';
import { useDragSafePress } from './useDragSafePress';

const onPress = vi.fn();
const onLongPress = vi.fn();

beforeEach(() => {
  // Holds are measured with timers, so the tests move the clock instead of waiting.
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  // The handlers are shared by the tests; without this, calls from one would count in the next.
  vi.clearAllMocks();
});

/**
 * Holds the button for `time` milliseconds. The click is fired by hand, because simulated pointer
 * events don't bring one about.
 */
function pressFor(button: HTMLElement, time: number): void {
  fireEvent.pointerDown(button, { button: 0 });
  vi.advanceTimersByTime(time);
  fireEvent.pointerUp(button);
  fireEvent.click(button);
}

test('a busy button takes no presses, unless it only looks busy', () => {
  const page = render(<Button label="labels.button.save" loading onPress={onPress} onLongPress={onLongPress} />);
  const button = screen.getByRole('button', { name: 'Save' });
  // Twice the default 500 milliseconds of a long press, so a hold that had started would show.
  pressFor(button, 1000);
  expect([onPress, onLongPress].map((handler) => handler.mock.calls.length)).toEqual([0, 0]);
  page.rerender(<Button label="labels.button.save" loading busy={false} onPress={onPress} />);
  pressFor(button, 10);
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('a long press takes the place of the press, and of that one only', () => {
  render(<Pressable onPress={onPress} onLongPress={onLongPress} delayLongPress={1000} />);
  const button = screen.getByRole('button');
  // One millisecond short of the delay is still an ordinary press; at 1000 the timer fires and the
  // click after it is swallowed.
  pressFor(button, 999);
  pressFor(button, 1000);
  expect([onPress, onLongPress].map((handler) => handler.mock.calls.length)).toEqual([1, 1]);
  // The next pointerdown resets the mark of the long press, so this click counts again.
  pressFor(button, 10);
  expect(onPress).toHaveBeenCalledTimes(2);
});

// A pointerdown still reaches the handlers of a disabled button, so `Pressable` has to turn it
// down itself.
test('a disabled button cannot be held either', () => {
  const onPressIn = vi.fn();
  render(<Pressable disabled onPressIn={onPressIn} onLongPress={onLongPress} />);
  pressFor(screen.getByRole('button'), 1000);
  expect([onPressIn, onLongPress].map((handler) => handler.mock.calls.length)).toEqual([0, 0]);
});

const Tab = () => <Pressable {...useDragSafePress(onPress)} />;

test.each([
  [20, 1],
  [25, 0],
])('letting go of a tab after a drag of %d pixels presses it %d times', (distance, times) => {
  render(<Tab />);
  const button = screen.getByRole('button');
  fireEvent.pointerDown(button, { button: 0, clientX: 100 });
  fireEvent.click(button, { clientX: 100 + distance, detail: 1 });
  expect(onPress).toHaveBeenCalledTimes(times);
});

/**
 * One finger press at a chosen time and place. `whileDown` runs between the finger's coming down
 * and the click. The click has `detail` 1, since one with 0 passes for a key or a program and is
 * never dropped.
 */
function pressAt(timeStamp: number, button: HTMLElement, { clientX = 100, whileDown = () => {} } = {}): void {
  const down = new MouseEvent('pointerdown', { bubbles: true, clientX });
  // An event's own `timeStamp` is read-only, so it is defined anew on the object.
  fireEvent(button, Object.defineProperty(down, 'timeStamp', { value: timeStamp }));
  whileDown();
  fireEvent.click(button, { clientX, detail: 1 });
}

test('the second half of a double press goes to what the first one pressed, or nowhere', () => {
  // Adding the same listeners again in later tests changes nothing, but they and the last press
  // outlive each test. That is why every test starts at a later time than the one before ended.
  dropStrayPresses();
  const open = vi.fn();
  render(
    <>
      <Pressable onPress={open}>Group</Pressable>
      <Pressable onPress={onPress}>Product</Pressable>
    </>,
  );
  const [group, product] = screen.getAllByRole('button') as [HTMLElement, HTMLElement];
  pressAt(1000, group);
  pressAt(1100, group);
  // Only 100 ms after the last press and on another control, so it is stray. The one at 1300 is on
  // the same control as its predecessor, but continues the stray series and is dropped too.
  pressAt(1200, product);
  pressAt(1300, product);
  expect([open, onPress].map((handler) => handler.mock.calls.length)).toEqual([2, 0]);
  // 300 ms after the last press, beyond the limit of 250, so a new press begins.
  pressAt(1600, product);
  // Quick enough for a double press, but 100 pixels away where fewer than 15 are required, so it
  // counts.
  pressAt(1700, group, { clientX: 200 });
  expect([open, onPress].map((handler) => handler.mock.calls.length)).toEqual([3, 1]);
});

test('a button that is another one after the first half of a double press takes no second half', () => {
  dropStrayPresses();
  const draw = (label: PlainTranslationKey) => <Button label={label} onPress={onPress} />;
  const page = render(draw('labels.webOrders.ready'));
  const button = screen.getByRole('button');
  const moveOn = () => page.rerender(draw('labels.webOrders.pickedUp'));
  pressAt(5000, button);
  // The label changes under the finger, so the name at the click differs from the one at 5000.
  pressAt(5100, button, { whileDown: moveOn });
  // Still within the series, which keeps the name of its first press, so this is dropped as well.
  pressAt(5200, button);
  expect(onPress).toHaveBeenCalledTimes(1);
  // 400 ms later a new series starts with the new name, and its second half at 5700 finds the same
  // name and counts.
  pressAt(5600, button);
  pressAt(5700, button);
  expect(onPress).toHaveBeenCalledTimes(3);
});

test('a double press answers one question, though the next one stands in the same dialog, and no browser counts it', async () => {
  dropStrayPresses();
  render(<ConfirmModal visible title="labels.button.confirm" onPrimaryPress={onPress} />);
  // The async `act` lets the updates that follow an answer settle before the next press.
  const answerAt = (time: number) => act(async () => pressAt(time, screen.getByRole('button', { name: 'Confirm' })));
  await answerAt(9000);
  await answerAt(9100);
  expect(onPress).toHaveBeenCalledTimes(1);
  // 400 ms after the press before it, so this one answers again.
  await answerAt(9500);
  expect(onPress).toHaveBeenCalledTimes(2);
});
