// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { NumberInput } from './NumberInput';

// Unmounts the field, so `getByRole` finds a single textbox in the next case.
afterEach(cleanup);

function Price() {
  const [price, setPrice] = useState('450');
  return <NumberInput value={price} onTextChange={(_property, text) => setPrice(text)} toFixedDecimal={2} />;
}

// No `data` comes with these events. For `4x50` the range would start at 2 and end at 3 - 4 + 2 =
// 1, and a range that ends before its start collapses to its end, 1.
test.each([
  ['a comma in the middle', '45,0', 3, '45.0', 3],
  ['a sign that is no number', '4x50', 2, '450', 1],
  ['one decimal too many', '45.123', 4, '45.12', 4],
])('after %s the next digit still goes where the cursor was', async (_, typed, cursor, shown, next) => {
  render(<Price />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  fireEvent.input(field, { target: { value: typed, selectionStart: cursor, selectionEnd: cursor } });
  // The cursor is set in a microtask, after React has written the accepted text.
  await Promise.resolve();
  expect([field.value, field.selectionStart]).toEqual([shown, next]);
});
