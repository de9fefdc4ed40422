// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { tabbable } from 'tabbable';
import { afterEach, expect, test, vi } from 'vitest';
import { NumberInput } from './NumberInput';
import { TextInput } from './TextInput';

// The stubbed viewport is global and would reach the following tests.
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

function Price() {
  const [price, setPrice] = useState('450');
  return <NumberInput value={price} onTextChange={(_property, text) => setPrice(text)} toFixedDecimal={2} />;
}

// With 50 marked in 450, typing x leaves `4x` with the cursor at 2. The refusal marks from 2 - 1 =
// 1 to 3 - 2 + 2 = 3, so 50 is marked again. A leading comma grows by one character into `0.`,
// which moves the cursor from 1 to 2.
test.each([
  ['a comma in the middle', '45,0', 3, '45.0', [3, 3]],
  ['a sign that is no number', '4x50', 2, '450', [1, 1]],
  ['a sign that is no number in place of a marked part', '4x', 2, '450', [1, 3]],
  ['one decimal too many', '45.123', 4, '45.12', [4, 4]],
  ['a leading comma', ',', 1, '0.', [2, 2]],
])('after %s the next digit still goes where it should', async (_, typed, cursor, shown, marked) => {
  render(<Price />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  // The sign just typed stands right before the cursor; its length tells where the marked part
  // began.
  const data = typed.slice(cursor - 1, cursor);
  fireEvent.input(field, { data, target: { value: typed, selectionStart: cursor, selectionEnd: cursor } });
  // Lets the microtask that sets the selection run first.
  await Promise.resolve();
  expect([field.value, [field.selectionStart, field.selectionEnd]]).toEqual([shown, marked]);
});

test.each([
  ['an on-screen keyboard is in the way and goes', 400, false],
  ['there is none, and the field waits for the next scan', 0, true],
])('after the Enter key %s', (_, covered, hasFocus) => {
  // The visible part of the page is made shorter than the window by what the keyboard covers; with
  // 0 both are equally high.
  vi.stubGlobal('visualViewport', { scale: 1, offsetTop: 0, height: window.innerHeight - covered });
  const onSubmit = vi.fn();
  render(<TextInput label="labels.search" onSubmitEditing={onSubmit} autoFocus />);
  const field = screen.getByRole('textbox');
  fireEvent.keyDown(field, { key: 'Enter' });
  expect([onSubmit.mock.calls.length, document.activeElement === field]).toEqual([1, hasFocus]);
});

test('the Tab key goes on to the next field, not to the icon that empties this one', () => {
  const clearable = { value: '20', rightIcon: 'close-circle-outline', rightIconPress: vi.fn() } as const;
  const { container } = render(
    <>
      <TextInput label="labels.shifts.cashOut" {...clearable} />
      <TextInput label="labels.shifts.comment" {...clearable} />
    </>,
  );
  // Without this check the next one would also pass if no icon were a button at all.
  expect(screen.getAllByRole('button')).toHaveLength(2);
  // jsdom has no layout, so a check for visibility would take the fields for hidden.
  expect(tabbable(container, { displayCheck: 'none' })).toEqual(screen.getAllByRole('textbox'));
});
