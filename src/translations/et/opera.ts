/*
 * Estonian texts for finding a hotel room or reservation.
 */
import type { FinishedTranslation } from '../key';

/**
 * The limit of 5 is written into the hint and not filled in from a value.
 */
export const opera: FinishedTranslation['opera'] = {
  searchByRoomNo: 'Toa number',
  searchByLastName: 'Perekonnanimi',
  searchByRoomOrName: 'Tuba või nimi',
  noRoomsFound: 'Tube ei leitud',
  reservationSearchHint: 'Näha on ainult 5 broneeringut. Kui õiget pole, täpsusta otsingut.',
};
