/*
 * Searches Opera reservations whenever the room number or last name changes, and holds the list,
 * the choice and the failures. A change runs the effect, which calls search; that clears the
 * choice and has load run after the typing pause. Each search takes a token from searches, and
 * load writes to the state only while its token is the newest.
 */
import { useEffect, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { apiError, messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { textsOfFailure } from '../operations/askOffice';
import { useTypingPause } from '../screens/useTypingPause';
import type { OperaReservation } from './api';
import { getOperaRooms } from './api';

const NONE: readonly OperaReservation[] = [];

/** Reservations by the room's number or the guest's last name, a moment after somebody has typed. */
export function useOperaSearch() {
  const isOnline = useSelector((state) => state.offline.online);
  const language = useSelector((state) => state.translations.currentLanguage);
  const [roomNumber, setRoomNumber] = useState('');
  const [lastName, setLastName] = useState('');
  const [reservations, setReservations] = useState(NONE);
  // Only the id is kept. The reservation is looked up in the current list at each render, so
  // chosen can't be one that is no longer listed.
  const [chosenId, choose] = useState<OperaReservation['reservationId'] | null>(null);
  const [isLoading, setLoading] = useState(false);
  const [failures, setFailures] = useState<readonly string[]>([]);
  const [searches] = useState(latest);
  const afterTyping = useTypingPause();

  const load = async (isLatest: () => boolean) => {
    try {
      const found = await getOperaRooms(roomNumber, lastName);
      // Checked after the wait: somebody may have typed on meanwhile, and an older answer mustn't
      // replace a newer list.
      if (!isLatest()) return;
      setReservations(found);
      // Chosen from the list before, while this one was on its way.
      choose((id) => (found.some(({ reservationId }) => reservationId === id) ? id : null));
    } catch (error) {
      const answer = apiError(error);
      void addPosErrorLog(`OperaPaymentView.loadRooms => ${answer ? JSON.stringify(answer) : messageOf(error)}`);
      // The failure is logged in any case, but an outdated search shows none of it.
      if (!isLatest()) return;
      setReservations(NONE);
      setFailures(textsOfFailure(error, language));
    }
    // An outdated search leaves this alone, since the newer one is still loading.
    if (isLatest()) setLoading(false);
  };

  const search = useLatest(() => {
    // Taken before the pause, so a change outdates the former search even while its request is
    // still out.
    const isLatest = searches();
    const isWanted = !!(roomNumber || lastName);
    setFailures([]);
    choose(null);
    setLoading(isWanted);
    // Emptied only when both fields are empty; otherwise the former list stays until the new one
    // comes.
    if (!isWanted) setReservations(NONE);
    afterTyping(isWanted ? () => void load(isLatest) : null);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these begins a search
  useEffect(() => {
    // Nothing is asked for while offline. When the connection returns the effect runs again and
    // searches for what the fields hold by then.
    if (isOnline) search.current();
  }, [search, isOnline, roomNumber, lastName]);

  return {
    roomNumber,
    setRoomNumber,
    lastName,
    setLastName,
    reservations,
    chosen: reservations.find(({ reservationId }) => reservationId === chosenId),
    choose,
    isLoading,
    failures,
    setFailures,
  };
}
