// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { dropStrayPresses } from '@/components/press/doublePress';
import { askToAdd } from './prompts';
import { QuantityLimitPromptHost } from './QuantityLimitPromptHost';

afterEach(cleanup);

test('a double press answers the question that stands there, and not the next one as well', async () => {
  dropStrayPresses();
  const answers = vi.fn();
  render(<QuantityLimitPromptHost />);
  await act(async () => {
    for (const productName of ['Cola', 'Lemonade']) {
      const question = askToAdd({ productId: 1, available: 0, productName, okOnly: false });
      void question.then((isAdded) => answers(productName, isAdded));
    }
  });
  for (const timeStamp of [1000, 1100]) {
    const button = screen.getByRole('button', { name: 'Do not add' });
    const down = new MouseEvent('pointerdown', { bubbles: true });
    fireEvent(button, Object.defineProperty(down, 'timeStamp', { value: timeStamp }));
    await act(async () => void fireEvent.click(button, { detail: 1 }));
  }
  expect(answers.mock.calls).toEqual([['Cola', false]]);
  expect(screen.getByRole('dialog').textContent).toContain('Lemonade');
});
