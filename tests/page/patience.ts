// The till's engines wait for seconds on end. A test learns nothing from that, and skips it; screens keep real time.
import type { TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';

interface Waiting {
  run: () => void;
  due: number;
  timer: TimerId;
}

const { setTimeout: wait, clearTimeout: stopWaiting } = systemClock;
const waiting = new Map<unknown, Waiting>();
let skipped = 0;
let count = 0;

const now = (): number => performance.now() + skipped;

systemClock.setTimeout = (run, milliseconds) => {
  count += 1;
  const id = count as unknown as TimerId;
  const runOnce = (): void => {
    waiting.delete(id);
    run();
  };
  waiting.set(id, { run: runOnce, due: now() + milliseconds, timer: wait(runOnce, milliseconds) });
  return id;
};

systemClock.clearTimeout = (id) => {
  stopWaiting(waiting.get(id)?.timer);
  waiting.delete(id);
};

export function skipWaiting(milliseconds: number): void {
  skipped += milliseconds;
  for (const each of waiting.values()) {
    stopWaiting(each.timer);
    each.timer = wait(each.run, each.due - now());
  }
}
