/**
 * English texts for charging an invoice to a hotel room: finding the room or guest, then the
 * charge itself. A charge must cover the whole invoice, so noPartialPayment tells the cashier to
 * reverse earlier payments or pay another way.
 */
export const mews = {
  noPartialPayment:
    'A room charge must pay the whole invoice. Reverse the earlier payments or use another payment type.',
  room: 'Room %{room}',
  searchByRoomOrGuest: 'Room or guest',
  rooms: 'Rooms (%{count})',
  guests: 'Guests (%{count})',
  noRoomsOrGuestsFound: 'No rooms or guests found',
  paymaster: 'Paymaster account',
  noRoomAssigned: 'No room',
  noClientsInGivenRoom: 'No guests in this room',
  dataLoadingFailed: 'Rooms and guests could not be loaded. Try again.',
  offlineError: 'Room charges need a network connection',
  paymentInProgress: 'Charging the room',
  floor: 'Floor %{floor}',
} as const;
