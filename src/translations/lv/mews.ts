/*
 * Latvian texts for charging to a hotel room found by room or guest, and for what stops it.
 */
import type { FinishedTranslation } from '../key';

/**
 * noPartialPayment says that a room charge must cover the whole invoice, so earlier payments have
 * to be cancelled or another method used.
 */
export const mews: FinishedTranslation['mews'] = {
  noPartialPayment:
    'Ar istabas rēķinu jāapmaksā viss rēķins. Anulējiet iepriekšējos maksājumus vai izmantojiet citu maksājuma veidu.',
  room: 'Istaba %{room}',
  searchByRoomOrGuest: 'Istaba vai viesis',
  rooms: 'Istabas (%{count})',
  guests: 'Viesi (%{count})',
  noRoomsOrGuestsFound: 'Istabas vai viesi nav atrasti',
  paymaster: 'Paymaster konts',
  noRoomAssigned: 'Bez istabas',
  noClientsInGivenRoom: 'Šajā istabā nav viesu',
  dataLoadingFailed: 'Neizdevās ielādēt istabas un viesus. Mēģiniet vēlreiz.',
  offlineError: 'Maksājumiem ar istabas rēķinu vajadzīgs tīkla savienojums',
  paymentInProgress: 'Ieraksta istabas rēķinā',
  floor: 'Stāvs %{floor}',
};
