import type { Clock } from './clock';
import { PromiseTimeout } from './promiseTimeout';

/** For requests behind a press: whoever waits longer takes it for broken. */
export const ANSWER_TIME_LIMIT = 30_000;

/** Rejects when the time is over before the work is done. Requests that have the signal end with a failed attempt. */
export async function withTimeLimit<T>(
  milliseconds: number,
  work: (signal: AbortSignal) => T | Promise<T>,
  clock?: Clock,
): Promise<T> {
  const control = new AbortController();
  try {
    return await new PromiseTimeout(Promise.resolve(work(control.signal)), milliseconds, undefined, clock).promise;
  } catch (error) {
    control.abort();
    throw error;
  }
}
