// @vitest-environment jsdom
import { cleanup, fireEvent, screen as page, render } from '@testing-library/react';
import { Suspense } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { screen } from '../lazyScreens';
import { ScreenErrorBoundary } from '../screens/ScreenErrorBoundary';

afterEach(cleanup);

test('a screen that was opened without a network opens once it is back', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  let isReachable = false;
  const load = async () => {
    if (!isReachable) throw new TypeError('Failed to fetch');
    return () => <main>Invoices</main>;
  };
  render(
    <ScreenErrorBoundary>
      <Suspense>{screen(load)}</Suspense>
    </ScreenErrorBoundary>,
  );
  const tryAgain = async () => fireEvent.click(await page.findByRole('button', { name: 'Try again' }));
  await tryAgain();
  await page.findByRole('alert');
  isReachable = true;
  await tryAgain();
  await page.findByText('Invoices');
  expect(page.queryByRole('alert')).toBeNull();
});
