/*
 * Checks that `answerWithin` gives up at its limit and still passes on a late answer through
 * `later`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { answerWithin } from './answerWithin';
import type { TerminalAnswer } from './cardTerminal';

afterEach(() => void vi.useRealTimers());

test('a terminal that never answers is given up, and what it says after that still counts', async () => {
  vi.useFakeTimers();
  const approved: TerminalAnswer = { outcome: 'approved', money: { saleAmount: 5, tipAmount: 0 } };
  // Lets the test answer by hand, after the limit has passed.
  let say = (_answer: TerminalAnswer): void => {};
  const answer = new Promise<TerminalAnswer>((resolve) => {
    say = resolve;
  });
  const waiting = answerWithin(1000, answer);
  vi.advanceTimersByTime(1000);
  const given = await waiting;
  expect(given.outcome).toBe('unknown');
  say(approved);
  // `later` exists only on an unknown outcome, so the comparison narrows the type first.
  expect(given.outcome === 'unknown' && (await given.later)).toBe(approved);
});
