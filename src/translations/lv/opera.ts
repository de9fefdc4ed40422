/*
 * Latvian texts for finding a hotel room by number or name; the hint speaks of 5 visible
 * reservations.
 */
import type { FinishedTranslation } from '../key';

export const opera: FinishedTranslation['opera'] = {
  searchByRoomNo: 'Istabas numurs',
  searchByLastName: 'Uzvārds',
  searchByRoomOrName: 'Istaba vai vārds',
  noRoomsFound: 'Istabas nav atrastas',
  reservationSearchHint: 'Redzamas tikai 5 rezervācijas. Ja vajadzīgās nav, rakstiet precīzāk.',
};
