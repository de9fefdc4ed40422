// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import dayjs from 'dayjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DateTimePickerInput } from './DateTimePickerInput';
import type { PickerSettings } from './DateTimePickerModal';

// Holds the clock at 10:07:30, so that today, now and the submitted seconds are known. The text
// has no offset and is read as local time, which lets the tests run in any time zone.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-05-15T10:07:30') });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * The name has to match in full, and getByRole throws unless exactly one button has it, so each
 * press also checks that the button is there.
 */
const press = (name: string): boolean => fireEvent.click(screen.getByRole('button', { name }));

/**
 * Draws the field and opens its dialog. The field's accessible name is its label followed by the
 * shown value, as in 'Day29.02.2024', or just 'Day' when empty.
 */
function openPicker(pickerProps: PickerSettings, value?: string) {
  const onSubmit = vi.fn();
  render(
    <DateTimePickerInput
      translateLabel={false}
      label="Day"
      value={value}
      pickerProps={pickerProps}
      onSubmit={onSubmit}
    />,
  );
  press(value ? `Day${dayjs(value).format('DD.MM.YYYY')}` : 'Day');
  return onSubmit;
}

// The limit is 10:00 and the moment 10:07:30, yet it is accepted: without a time to pick, only the
// days are compared.
it('takes today as the latest day, though the field was drawn before', () => {
  const onSubmit = openPicker({ maximumDate: new Date('2024-05-15T10:00:00') });
  expect(screen.getByRole('button', { name: '16 May 2024' }).matches(':disabled')).toBe(true);
  press('Confirm');
  expect(onSubmit.mock.calls).toEqual([[dayjs('2024-05-15T10:07:30').format()]]);
  expect(onSubmit.mock.calls[0]?.[0]).toMatch(/^2024-05-15T10:07:30[+-]\d\d:\d\d$/);
});

// With a time to pick the full moment counts: 10:07:30 lies before 12:00, so confirming closes the
// dialog and submits nothing.
it('closes without a result when the time lies before the earliest one', () => {
  const onSubmit = openPicker({ pickerMode: 'datetime', minimumDate: new Date('2024-05-15T12:00:00') });
  press('Confirm');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(onSubmit).not.toHaveBeenCalled();
});

// The value stays at 29 February because the mock doesn't feed the result back, so the second
// opening starts there again. Today then changes the day only, and 18:45 remains.
it('keeps the time of day on another day, and goes back to today', () => {
  const onSubmit = openPicker({ pickerMode: 'datetime' }, '2024-02-29T18:45:00');
  press('March 2024');
  press('1 April 2024');
  press('Confirm');
  press('Day29.02.2024');
  press('Today');
  press('Confirm');
  expect(onSubmit.mock.calls.map(([text]) => text.slice(0, 16))).toEqual(['2024-04-01T18:45', '2024-05-15T18:45']);
});

it('has the arrow keys stay in their column where no week is above or below', () => {
  openPicker({}, '2024-02-01T10:00:00');
  screen.getByRole('button', { name: '1 February 2024' }).focus();
  const focused = () => document.activeElement?.getAttribute('aria-label');
  // Up from the first row stays, down and up move by a week, and left goes to the day before,
  // which belongs to January.
  const visited = ['ArrowUp', 'ArrowDown', 'ArrowUp', 'ArrowLeft'].map((key) => {
    fireEvent.keyDown(document.activeElement ?? document.body, { key });
    return focused();
  });
  expect(visited).toEqual(['1 February 2024', '8 February 2024', '1 February 2024', '31 January 2024']);
});
