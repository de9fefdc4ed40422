import type { Clock } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';

/** What a handheld's shell offers for work that goes on when its page is no longer seen. */
export interface BackgroundExecution {
  /** Timers that run at full rate in the background. */
  clock: Clock;
  /** Asks the system to let the page work on for a while, and gives that time back. */
  beginTask(): void;
  endTask(): void;
}

const ownTime: BackgroundExecution = { clock: systemClock, beginTask: () => {}, endTask: () => {} };

export const backgroundExecution = (): BackgroundExecution => globalThis.tillShell?.backgroundExecution ?? ownTime;
