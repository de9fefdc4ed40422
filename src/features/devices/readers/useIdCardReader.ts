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
      await reader.start();
      const answer = await reader.getStatus();
      if (answer.success && !isOver) setState(stateOf(answer.status));
    };
    begin().catch((error) => void addPosLog(`ID card reader: ${messageOf(error)}`));
    return () => {
      isOver = true;
      stopStatus();
      stopCards();
    };
  }, [enabled, latest]);
  return state;
}
