// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Button } from '../buttons/Button';
import { dropStrayPresses } from './doublePress';
import { Pressable } from './Pressable';
import { useDragSafePress } from './useDragSafePress';

const onPress = vi.fn();
const onLongPress = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.clearAllMocks();
});

function pressFor(button: HTMLElement, time: number): void {
  fireEvent.pointerDown(button, { button: 0 });
  vi.advanceTimersByTime(time);
  fireEvent.pointerUp(button);
  fireEvent.click(button);
}

test('a busy button takes no presses, unless it only looks busy', () => {
  const page = render(<Button label="labels.button.save" loading onPress={onPress} onLongPress={onLongPress} />);
  const button = screen.getByRole('button', { name: 'Save' });
  pressFor(button, 1000);
  expect([onPress, onLongPress].map((handler) => handler.mock.calls.length)).toEqual([0, 0]);
  page.rerender(<Button label="labels.button.save" loading busy={false} onPress={onPress} />);
  pressFor(button, 10);
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('a long press takes the place of the press, and of that one only', () => {
  render(<Pressable onPress={onPress} onLongPress={onLongPress} delayLongPress={1000} />);
  const button = screen.getByRole('button');
  pressFor(button, 999);
  pressFor(button, 1000);
  expect([onPress, onLongPress].map((handler) => handler.mock.calls.length)).toEqual([1, 1]);
  pressFor(button, 10);
  expect(onPress).toHaveBeenCalledTimes(2);
});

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

test('the second half of a double press goes to what the first one pressed, or nowhere', () => {
  dropStrayPresses();
  const open = vi.fn();
  render(
    <>
      <Pressable onPress={open}>Group</Pressable>
      <Pressable onPress={onPress}>Product</Pressable>
    </>,
  );
  const [group, product] = screen.getAllByRole('button') as [HTMLElement, HTMLElement];
  const press = (button: HTMLElement, timeStamp: number, clientX = 100) => {
    const down = new MouseEvent('pointerdown', { bubbles: true, clientX });
    fireEvent(button, Object.defineProperty(down, 'timeStamp', { value: timeStamp }));
    fireEvent.click(button, { clientX, detail: 1 });
  };
  press(group, 1000);
  press(group, 1100);
  press(product, 1200);
  press(product, 1300);
  expect([open, onPress].map((handler) => handler.mock.calls.length)).toEqual([2, 0]);
  press(product, 1600);
  press(group, 1700, 200);
  expect([open, onPress].map((handler) => handler.mock.calls.length)).toEqual([3, 1]);
});
