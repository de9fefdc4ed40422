// @vitest-environment jsdom
import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ThemedSwitch } from './ThemedSwitch';

// The button is looked up before `loading` sets in and compared with the focused element
// afterwards, so a replaced element would fail here even if it looked the same.
it('keeps the focus while its change is on the way, and takes no second one', () => {
  const change = vi.fn();
  const { rerender } = render(<ThemedSwitch value={false} onValueChange={change} />);
  const button = screen.getByRole('switch');
  button.focus();
  rerender(<ThemedSwitch value={false} onValueChange={change} loading />);
  screen.getByRole('switch').click();
  expect([document.activeElement === button, change.mock.calls.length]).toEqual([true, 0]);
});
