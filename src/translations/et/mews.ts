/*
 * Estonian texts for finding a room or guest and charging the whole invoice to the room.
 */
import type { FinishedTranslation } from '../key';

/**
 * The counts stand in brackets after the plural noun, so the wording need not change with the
 * number: 'Toad (1)' and 'Toad (12)' both read well.
 */
export const mews: FinishedTranslation['mews'] = {
  noPartialPayment: 'Toa kontole saab kanda ainult terve arve. Tühista varasemad maksed või kasuta teist makseviisi.',
  room: 'Tuba %{room}',
  searchByRoomOrGuest: 'Tuba või külaline',
  rooms: 'Toad (%{count})',
  guests: 'Külalised (%{count})',
  noRoomsOrGuestsFound: 'Tube ega külalisi ei leitud',
  paymaster: 'Paymasteri konto',
  noRoomAssigned: 'Toata',
  noClientsInGivenRoom: 'Selles toas pole külalisi',
  dataLoadingFailed: 'Tube ja külalisi ei õnnestunud laadida. Proovi uuesti.',
  offlineError: 'Toa kontole kandmine vajab võrguühendust',
  paymentInProgress: 'Toa kontole kandmine',
  floor: 'Korrus %{floor}',
};
