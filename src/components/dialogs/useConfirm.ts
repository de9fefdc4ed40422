import type { MouseEvent } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useRunGuard } from '../hooks/useRunGuard';
import { isSecondHalf } from '../press/doublePress';

interface Confirm {
  onPress: (event: MouseEvent) => void;
  /** What was confirmed isn't done yet. */
  isRunning: boolean;
}

const logFailure = (error: unknown): unknown => addPosErrorLog(`What was confirmed failed: ${error}`);

/** For the button that confirms: two presses confirm once, and none while the promise that it answered is pending. */
export function useConfirm(confirm: (() => unknown) | undefined): Confirm {
  const { run, isRunning } = useRunGuard();
  return {
    onPress: (event) => {
      // The first half has confirmed already, or has only just opened the dialog.
      if (confirm && !isSecondHalf(event)) run(confirm).catch(logFailure);
    },
    isRunning,
  };
}
