export type TimerId = ReturnType<typeof setTimeout>;

/** Time as the engines see it. A simulation hands in its own, so that an evening passes in seconds. */
export interface Clock {
  now(): number;
  setTimeout(run: () => void, milliseconds: number): TimerId;
  clearTimeout(timer: TimerId | null | undefined): void;
}

/** Looks the timers up at each call: a test may have put its own in their place. */
export const systemClock: Clock = {
  now: () => Date.now(),
  setTimeout: (run, milliseconds) => setTimeout(run, milliseconds),
  clearTimeout: (timer) => clearTimeout(timer ?? undefined),
};
