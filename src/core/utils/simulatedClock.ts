import type { Clock, TimerId } from './clock';

interface Timer {
  at: number;
  run: () => void;
}

export interface SimulatedClock extends Clock {
  /** Lets the time pass, with all that was set to happen in it, and stops there. */
  pass(milliseconds: number): Promise<void>;
}

/** All promises that can go on do so before this one. */
const settled = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

/** A clock for whole evenings in a few milliseconds, the same each time. Only in Node.js. */
export function simulatedClock(start = 0): SimulatedClock {
  const timers = new Map<number, Timer>();
  let lastId = 0;
  let now = start;

  /** Of two for the same moment the one that was set first. */
  function next(until: number): [id: number, timer: Timer] | undefined {
    let first: [number, Timer] | undefined;
    for (const entry of timers) if (entry[1].at <= until && !(first && first[1].at <= entry[1].at)) first = entry;
    return first;
  }

  return {
    now: () => now,
    setTimeout(run, milliseconds) {
      lastId += 1;
      timers.set(lastId, { run, at: now + Math.max(0, milliseconds) });
      return lastId as unknown as TimerId;
    },
    clearTimeout: (timer) => void timers.delete(timer as unknown as number),
    async pass(milliseconds) {
      const until = now + milliseconds;
      await settled();
      for (let due = next(until); due; due = next(until)) {
        const [id, timer] = due;
        timers.delete(id);
        now = timer.at;
        timer.run();
        await settled();
      }
      now = until;
    },
  };
}
