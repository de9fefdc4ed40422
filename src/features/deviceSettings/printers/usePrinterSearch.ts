import { useCallback, useEffect, useRef, useState } from 'react';
import type { PrinterSearchProgress } from '@/core/platform/printerSearch/printerSearch';
import { showToaster } from '@/core/toaster/toaster';
import { isLocalNetworkAccessAllowed } from '@/features/devices/operations/deviceAccess';
import { discoverIpPrintersOnLan } from '@/features/devices/operations/findPrinters';

const NOTHING_YET: PrinterSearchProgress = { scanned: 0, total: 0, found: [], localIp: '', cidrBits: 24 };

/** Searches the network as soon as it is drawn, and until it has gone. */
export function usePrinterSearch() {
  const [progress, setProgress] = useState(NOTHING_YET);
  const [isRunning, setRunning] = useState(false);
  const running = useRef<AbortController>(null);

  const stop = useCallback((): void => running.current?.abort(), []);
  const start = useCallback(async (): Promise<void> => {
    const search = new AbortController();
    const { signal } = search;
    running.current?.abort();
    running.current = search;
    const onProgress = (told: PrinterSearchProgress): void => {
      if (running.current === search) setProgress(told);
    };
    setProgress(NOTHING_YET);
    setRunning(true);
    try {
      if (await isLocalNetworkAccessAllowed()) {
        const found = await discoverIpPrintersOnLan({ signal, onProgress });
        if (running.current === search) setProgress((last) => ({ ...last, found }));
      } else showToaster('labels.hardware.localNetworkAccessDisabled', { type: 'error' });
    } catch (error) {
      console.error('Searching for printers:', error);
    } finally {
      if (running.current === search) setRunning(false);
    }
  }, []);

  useEffect(() => {
    void start();
    return stop;
  }, [start, stop]);

  return { progress, isRunning, start, stop };
}
