/** Lets one run at a time through, for whatever moves money or creates a record. */
export interface RunGuard {
  /**
   * Starts the work in the same breath and stays taken until all that it answers has settled. While it is taken, other
   * work isn't started, and the answer is undefined. What the work throws comes back to the caller.
   */
  run<R>(work: () => R | PromiseLike<R>): Promise<R | undefined>;
  isRunning(): boolean;
  /** Gives the function that stops listening. */
  subscribe(changed: () => void): () => void;
}

export function createRunGuard(): RunGuard {
  const listeners = new Set<() => void>();
  let running = false;

  const setRunning = (now: boolean): void => {
    running = now;
    for (const changed of [...listeners]) changed();
  };

  return {
    async run(work) {
      if (running) return undefined;
      setRunning(true);
      try {
        return await work();
      } finally {
        setRunning(false);
      }
    },
    isRunning: () => running,
    subscribe(changed) {
      listeners.add(changed);
      return () => listeners.delete(changed);
    },
  };
}
