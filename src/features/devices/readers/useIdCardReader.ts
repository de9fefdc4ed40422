import { useEffect, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { showToaster } from '@/core/toaster/toaster';
import type { IdCardReaderStatus } from '../../../../desktop/bridge/records';
import type { ClientOnIdCard } from './idCardReader';
import { isIdCardReadingOn, mapIdCardReaderPayload } from './idCardReader';

interface IdCardReaderOptions {
  enabled?: boolean;
  onCardRead?: (client: ClientOnIdCard) => void;
}

type ReaderState = Record<'connected' | 'cardPresent', boolean>;

const START_AGAIN_AFTER = 5000;

const NOTHING_THERE: ReaderState = { connected: false, cardPresent: false };
const stateOf = ({ readerConnected, cardPresent }: IdCardReaderStatus): ReaderState => ({
  connected: readerConnected,
  cardPresent,
});

/** Calls back with whose identity card was put into the reader, and tells how the reader is. */
export function useIdCardReader({ enabled = true, onCardRead }: IdCardReaderOptions = {}): ReaderState {
  const latest = useLatest(onCardRead);
  const [state, setState] = useState(NOTHING_THERE);
  useEffect(() => {
    const reader = hostApi?.hardware.idCardReader;
    if (!enabled || !reader) return undefined;
    let isOver = false;
    const stopStatus = reader.onStatusChange((status) => setState(stateOf(status)));
    const stopCards = reader.onCardRead((card) => {
      if (!latest.current) return;
      if (isIdCardReadingOn()) latest.current(mapIdCardReaderPayload(card));
      else showToaster('labels.hardware.idCardReaderModuleDisabled', { type: 'danger' });
    });
    // The host starts the reader once, however often it is asked, and keeps it as long as the till runs.
    const begin = async (): Promise<void> => {
      const start = await reader.start();
      if (!start.success) throw new Error(start.error);
      const answer = await reader.getStatus();
      if (answer.success && !isOver) setState(stateOf(answer.status));
    };
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Windows has no service for cards before the first reader is plugged in.
    const tryAgain = (): void => {
      if (!isOver) timer = setTimeout(() => void begin().catch(tryAgain), START_AGAIN_AFTER);
    };
    begin().catch((error) => {
      void addPosLog(`ID card reader: ${messageOf(error)}`);
      tryAgain();
    });
    return () => {
      isOver = true;
      clearTimeout(timer);
      stopStatus();
      stopCards();
    };
  }, [enabled, latest]);
  return state;
}
