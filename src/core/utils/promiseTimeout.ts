import type { Clock, TimerId } from './clock';
import { systemClock } from './clock';

/** A promise that settles like the given one, or rejects when the time passes first. */
export class PromiseTimeout<T> {
  readonly promise: Promise<T>;
  private timer: TimerId | null = null;

  constructor(
    promise: Promise<T>,
    milliseconds: number,
    message = `Timed out after ${milliseconds / 1000}s`,
    private readonly clock: Clock = systemClock,
  ) {
    this.promise = new Promise<T>((resolve, reject) => {
      this.timer = clock.setTimeout(() => reject(new Error(message)), milliseconds);
      promise.then(resolve, reject).finally(() => this.clear());
    });
  }

  clear(): void {
    this.clock.clearTimeout(this.timer);
    this.timer = null;
  }
}
