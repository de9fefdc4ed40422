import { useRef, useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { errorText } from '@/core/api/errorText';
import type { Returning } from '@/features/paymentTypes/waysOfPaying';

interface MoneyOnItsWay {
  isRunning: boolean;
  /** How far it is. */
  progress: string;
  /** Why it didn't go back. */
  failure: string;
  /** True when all has gone back. */
  start: (work: (returning: Returning) => Promise<unknown>) => Promise<boolean>;
  stop: () => void;
}

/** For a dialog that waits until money has gone back to where it came from. */
export function useReturning(): MoneyOnItsWay {
  const { run, isRunning } = useRunGuard();
  const [progress, tell] = useState('');
  const [failure, setFailure] = useState('');
  const stops = useRef<(() => void)[]>([]);

  const attempt = async (work: (returning: Returning) => Promise<unknown>): Promise<boolean> => {
    stops.current = [];
    setFailure('');
    try {
      await work({ tell, onStop: (listener) => stops.current.push(listener) });
      return true;
    } catch (error) {
      setFailure(errorText(error));
      return false;
    } finally {
      tell('');
    }
  };
  return {
    isRunning,
    progress,
    failure,
    start: async (work) => (await run(() => attempt(work))) ?? false,
    stop: () => {
      for (const stop of stops.current) stop();
    },
  };
}
