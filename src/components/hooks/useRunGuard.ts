import { useState, useSyncExternalStore } from 'react';
import type { RunGuard } from '@/core/utils/runGuard';
import { createRunGuard } from '@/core/utils/runGuard';

interface GuardedRuns {
  run: RunGuard['run'];
  /** For the busy look; what keeps a second run out is the guard itself, from the press on. */
  isRunning: boolean;
}

/** A guard of the component's own, or the one that several screens share for the same bill, terminal or shift. */
export function useRunGuard(shared?: RunGuard): GuardedRuns {
  const [own] = useState(createRunGuard);
  const guard = shared ?? own;
  return { run: guard.run, isRunning: useSyncExternalStore(guard.subscribe, guard.isRunning) };
}
