/*
 * Finnish texts for finding a hotel room by number or name; the hint says that only 5 reservations
 * are shown.
 */
import type { FinishedTranslation } from '../key';

export const opera: FinishedTranslation['opera'] = {
  searchByRoomNo: 'Huoneen numero',
  searchByLastName: 'Sukunimi',
  searchByRoomOrName: 'Huone tai nimi',
  noRoomsFound: 'Huoneita ei löytynyt',
  reservationSearchHint: 'Vain 5 varausta näytetään. Tarkenna hakua, jos oikea puuttuu.',
};
