import { useEffect } from 'react';
import { backgroundExecution } from '@/core/platform/backgroundExecution';
import { store } from '@/core/store/holder';
import type { PrintPaths } from './printQueue';
import { startPrintQueue } from './printQueue';

/** Prints as long as somebody is logged in. */
export function PrinterQueue({ paths }: { paths: PrintPaths }) {
  useEffect(() => {
    const queue = startPrintQueue(store, paths, backgroundExecution().clock);
    window.addEventListener('online', queue.wake);
    return () => {
      window.removeEventListener('online', queue.wake);
      queue.stop();
    };
  }, [paths]);
  return null;
}
