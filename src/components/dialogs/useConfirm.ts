import type { MouseEvent } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useRunGuard } from '../hooks/useRunGuard';

interface Confirm {
  onPress: (event: MouseEvent) => void;
  /** What was confirmed isn't done yet. */
  isRunning: boolean;
}

/** The second half of a double press: the first one has confirmed already, or has only just opened the dialog. */
const isRepeated = (event: MouseEvent): boolean => event.detail > 1;

const logFailure = (error: unknown): unknown => addPosErrorLog(`What was confirmed failed: ${error}`);

/** For the button that confirms: two presses confirm once, and none while the promise that it answered is pending. */
export function useConfirm(confirm: (() => unknown) | undefined): Confirm {
  const { run, isRunning } = useRunGuard();
  return {
    onPress: (event) => {
      if (confirm && !isRepeated(event)) run(confirm).catch(logFailure);
    },
    isRunning,
  };
}
