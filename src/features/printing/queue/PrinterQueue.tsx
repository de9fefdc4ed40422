import { useEffect } from 'react';
import { backgroundExecution } from '@/core/platform/backgroundExecution';
import { onNetworkReturn } from '@/core/platform/network';
import { store } from '@/core/store/holder';
import type { PrintPaths } from './printQueue';
import { startPrintQueue } from './printQueue';

/** Prints as long as somebody is logged in. */
export function PrinterQueue({ paths }: { paths: PrintPaths }) {
  useEffect(() => {
    const queue = startPrintQueue(store, paths, backgroundExecution().clock);
    const stopListening = onNetworkReturn(queue.wake);
    return () => {
      stopListening();
      queue.stop();
    };
  }, [paths]);
  return null;
}
