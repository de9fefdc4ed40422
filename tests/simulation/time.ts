import type { TimerId } from '@/core/utils/clock';

interface Timer {
  at: number;
  run: () => void;
}

/** All promises that can go on do so before this one. */
const settled = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

const RealDate = Date;
const realTimers = { setTimeout: globalThis.setTimeout, clearTimeout: globalThis.clearTimeout };

/** How far a till's clock is off. The first one's is right. */
export const clockOf = (cashpointId: number, { clockOff }: { clockOff: number }): number =>
  cashpointId === 1 ? 0 : clockOff;

/**
 * The one clock of an evening, for all code that runs in it: `Date` and the timers are its own while it is installed.
 * Each thing that happens takes at least a millisecond, and happens on the machine that set it off.
 */
export class SimulatedTime {
  private readonly timers = new Map<number, Timer>();
  private lastId = 0;
  private moment: number;
  /** Wraps what is set to happen, so that it happens where it was set off. */
  here: <A extends unknown[]>(run: (...given: A) => void) => (...given: A) => void = (run) => run;

  constructor(start: number) {
    this.moment = start;
  }

  now = (): number => this.moment;

  /** How far the clock of the machine is off on which something happens. */
  isOff: () => number = () => 0;

  setTimeout = (run: () => void, milliseconds = 0): TimerId => this.later(this.here(run), milliseconds);

  /** For what happens between the machines, whatever becomes of them. */
  later = (run: () => void, milliseconds: number): TimerId => {
    this.lastId += 1;
    this.timers.set(this.lastId, { run, at: this.moment + Math.max(0, milliseconds) });
    return this.lastId as unknown as TimerId;
  };

  clearTimeout = (timer: TimerId | null | undefined): void => {
    this.timers.delete(timer as unknown as number);
  };

  /** Lets the time pass, with all that was set to happen in it. */
  async pass(milliseconds: number): Promise<void> {
    const until = this.moment + milliseconds;
    await settled();
    for (let due = this.next(until); due; due = this.next(until)) {
      const [id, { at, run }] = due;
      this.timers.delete(id);
      this.moment = Math.max(this.moment + 1, at);
      run();
      await settled();
    }
    this.moment = Math.max(this.moment + 1, until);
  }

  /** Of several for the same moment the one that was set first. */
  private next(until: number): [id: number, timer: Timer] | undefined {
    let first: [number, Timer] | undefined;
    for (const entry of this.timers) {
      if (entry[1].at <= until && !(first && first[1].at <= entry[1].at)) first = entry;
    }
    return first;
  }

  install(): () => void {
    const now = () => this.moment + this.isOff();
    class SimulatedDate extends RealDate {
      constructor(...given: [] | [number]) {
        super(...((given.length === 0 ? [now()] : given) as [number]));
      }
      static override now = now;
    }
    Object.assign(globalThis, {
      Date: SimulatedDate,
      setTimeout: this.setTimeout,
      clearTimeout: this.clearTimeout,
    });
    return () => Object.assign(globalThis, { Date: RealDate, ...realTimers });
  }
}
