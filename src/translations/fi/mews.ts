/*
 * Finnish texts for charging a room through Mews, found by room or guest. noPartialPayment states
 * a rule: the room bill must cover the whole invoice, so earlier payments are voided first or
 * another method is used.
 */
import type { FinishedTranslation } from '../key';

export const mews: FinishedTranslation['mews'] = {
  noPartialPayment: 'Huonelaskulla on maksettava koko lasku. Mitätöi aiemmat maksut tai käytä toista maksutapaa.',
  room: 'Huone %{room}',
  searchByRoomOrGuest: 'Huone tai vieras',
  rooms: 'Huoneet (%{count})',
  guests: 'Vieraat (%{count})',
  noRoomsOrGuestsFound: 'Huoneita tai vieraita ei löytynyt',
  paymaster: 'Paymaster-tili',
  noRoomAssigned: 'Ei huonetta',
  noClientsInGivenRoom: 'Huoneessa ei ole vieraita',
  dataLoadingFailed: 'Huoneita ja vieraita ei voitu ladata. Yritä uudelleen.',
  offlineError: 'Huonelasku vaatii verkkoyhteyden',
  paymentInProgress: 'Veloitetaan huoneelta',
  floor: 'Kerros %{floor}',
};
