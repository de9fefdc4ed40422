/*
 * Checks that a promise with a time limit settles as its source does or rejects when time runs
 * out. The fake timers take effect because `systemClock` looks up `setTimeout` at each call.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PromiseTimeout } from './promiseTimeout';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('an answer in time is handed on and leaves no timer behind', async () => {
  await expect(new PromiseTimeout(Promise.resolve('answer'), 1000).promise).resolves.toBe('answer');
  await expect(new PromiseTimeout(Promise.reject(new Error('refused')), 1000).promise).rejects.toThrow('refused');
  expect(vi.getTimerCount()).toBe(0);
});

test('silence is cut off with the text given, else with the time waited', async () => {
  const silence = new Promise<never>(() => {});
  // The expectations are attached before the time moves, so that each rejection finds a handler
  // when it comes.
  const plain = expect(new PromiseTimeout(silence, 1500).promise).rejects.toThrow('Timed out after 1.5s');
  const named = expect(new PromiseTimeout(silence, 1500, 'No answer').promise).rejects.toThrow('No answer');
  await vi.advanceTimersByTimeAsync(1500);
  await plain;
  await named;
});
