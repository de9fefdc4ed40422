import { platformName } from '@/core/platform/platform';

const LONGEST_DISMISSAL = 1000;

const waiting = new Set<() => void>();
let running = 0;

/**
 * iOS refuses a sheet while another one is still on its way out. Counts such a way out until the answered function is
 * called, the promise settles or a second has passed.
 */
export function trackSheetDismissal(dismissal?: Promise<unknown>): () => void {
  if (platformName !== 'ios') return () => {};
  let isOver = false;
  const end = (): void => {
    if (isOver) return;
    isOver = true;
    clearTimeout(timer);
    running -= 1;
    if (running > 0) return;
    for (const go of [...waiting]) go();
    waiting.clear();
  };
  const timer = setTimeout(end, LONGEST_DISMISSAL);
  running += 1;
  dismissal?.then(end, end);
  return end;
}

export const whenSheetsSettled = (): Promise<void> =>
  running ? new Promise((resolve) => waiting.add(resolve)) : Promise.resolve();
