import { useCallback, useEffect, useRef, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { isUsableHere } from '@/features/clients/rules/client';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { ClientCard } from '@/features/clients/types';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import { getDedicatedIdCardReaderDevice, getPreferredIdCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { selectDevices } from '@/features/devices/selectors';
import { translate } from '@/translations/translate';
import type { ClientOnCard } from './readClientFromCard';
import { readClientFromCard } from './readClientFromCard';

/** The guest may put the card in only after they were asked for it. */
const NOT_THERE_YET = 'ID card is not present';

export function tellReadError(error: unknown): void {
  const message = messageOf(error);
  void addPosErrorLog(`Error when reading card ${message}`);
  if (message === 'cancel' || error instanceof RefusedClient) return;
  const text = translate('labels.clients.errorAppearedOnCardRead');
  showToaster(message ? `${text} (${message})` : text, { type: 'error', disableTranslate: true });
}

/** Whether identity cards can be read at this till. */
export const useHasCardReader = (): boolean =>
  useSelector(
    (state) =>
      state.cashpoint.assigned?.idCardReader !== false && !!getPreferredIdCardReaderDevice(selectDevices(state)),
  );

/** A reader made for identity cards tells by itself when one is put in. */
export const useHasOwnReader = (): boolean =>
  useSelector((state) => !!getDedicatedIdCardReaderDevice(selectDevices(state)));

interface CardReading {
  /** Read, but nobody here has such a card. */
  unknown: ClientOnCard | null;
}

/** Reads an identity card as long as it is on the screen, and looks up whose it is. */
export function useCardReading(onFound: (card: ClientCard) => unknown, onFailed: () => void): CardReading {
  const dispatch = useDispatch();
  const [unknown, setUnknown] = useState<ClientOnCard | null>(null);
  const latest = useLatest({ onFound, onFailed });
  const run = useRef({ isOver: false, isTaken: false, stopping: new AbortController() });
  const hasOwnReader = useHasOwnReader();

  const take = useCallback(
    async (read: ClientOnCard): Promise<void> => {
      if (run.current.isOver || run.current.isTaken) return;
      run.current.isTaken = true;
      // The reader may have been faster than the payment terminal, which is for the next guest.
      run.current.stopping.abort();
      try {
        const card = await requestClientCard({ cardNo: read.card, identificationCode: read.identificationCode });
        if (run.current.isOver) return;
        if (card && !isUsableHere(card)) {
          showToaster('labels.clients.clientCardUseTypeNotSupported', { type: 'error' });
          latest.current.onFailed();
        } else if (card) await latest.current.onFound(card);
        else {
          void addPosLog('Client search => Read card data is not tied to any client, creating new client');
          setUnknown(read);
        }
      } catch (error) {
        if (run.current.isOver) return;
        tellReadError(error);
        latest.current.onFailed();
      }
    },
    [latest],
  );

  useIdCardReader({ enabled: hasOwnReader, onCardRead: (read) => void take(read) });
  useEffect(() => {
    const reading = { isOver: false, isTaken: false, stopping: new AbortController() };
    run.current = reading;
    dispatch(readClientFromCard(reading.stopping.signal)).then(take, (error) => {
      if (reading.isOver || reading.isTaken || (hasOwnReader && messageOf(error) === NOT_THERE_YET)) return;
      tellReadError(error);
      latest.current.onFailed();
    });
    return () => {
      reading.isOver = true;
      reading.stopping.abort();
    };
  }, [dispatch, take, latest, hasOwnReader]);
  return { unknown };
}
