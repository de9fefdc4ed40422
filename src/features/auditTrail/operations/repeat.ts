import { addPosErrorLog } from '@/core/log/appLogger';
import type { Clock, TimerId } from '@/core/utils/clock';

/** Does the work now, and again that long after each end of it. Gives the function that ends it. */
export function repeat(work: () => Promise<void>, seconds: number, clock: Clock): () => void {
  let timer: TimerId | null = null;
  let stopped = false;
  const run = async (): Promise<void> => {
    await work().catch((error) => addPosErrorLog(`Background work failed: ${error}`));
    if (!stopped) timer = clock.setTimeout(run, seconds * 1000);
  };
  void run();
  return () => {
    stopped = true;
    clock.clearTimeout(timer);
  };
}
