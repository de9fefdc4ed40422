/*
 * Checks that a run guard lets one piece of work through at a time, tells its subscribers, and is
 * freed by failure as by success.
 */
import { expect, it, vi } from 'vitest';
import { createRunGuard } from './runGuard';

it('starts a second run only when the first has settled', async () => {
  const guard = createRunGuard();
  const shown: boolean[] = [];
  guard.subscribe(() => shown.push(guard.isRunning()));
  let settle: (answer: string) => void = () => {};
  const charge = vi.fn(
    () =>
      new Promise<string>((resolve) => {
        // Kept outside, so that the test decides when the first run ends.
        settle = resolve;
      }),
  );

  const paid = guard.run(charge);
  expect(charge).toHaveBeenCalledOnce();
  expect(await guard.run(charge)).toBeUndefined();

  settle('paid');
  expect(await paid).toBe('paid');
  expect(charge).toHaveBeenCalledOnce();
  expect(await guard.run(() => 'again')).toBe('again');
  // Two runs give two pairs; the refused one in between told the subscribers nothing.
  expect(shown).toEqual([true, false, true, false]);
});

it.each([
  ['throws', () => Promise.reject(new Error('refused'))],
  [
    'throws at once',
    () => {
      throw new Error('refused');
    },
  ],
])('is free again when the work %s', async (_, work) => {
  const guard = createRunGuard();
  // An error thrown before there is a promise must reach the caller as a rejection too.
  await expect(guard.run(work)).rejects.toThrow('refused');
  expect(guard.isRunning()).toBe(false);
});
