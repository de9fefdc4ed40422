/**
 * English wording for room charges through Hotellinx: finding a guest, connection trouble, and
 * refusals by room, guest or amount. transferUncertain leaves open whether the room was charged,
 * while chargedNotSaved says that it was and that trying again just adds the payment to the
 * invoice. Mixing them up would mislead about the money.
 */
export const hotellinx = {
  noHotels: 'No hotel has been set up. Add one in the back office.',
  noConnection: 'No connection to the Hotellinx server. Check the network and try again.',
  noInternet: 'No internet connection, so Hotellinx cannot be reached',
  communicationError: 'The Hotellinx server gave an unexpected answer. Try again.',
  accountNotExist: 'This room has no account in Hotellinx',
  accountNotOpen: "This room's account is not open",
  guestCheckedOut: 'The guest has checked out',
  noCredit: 'This guest cannot charge to the room',
  wrongAmount: 'Hotellinx did not accept the amount',
  declinedWithCode: 'Hotellinx declined the charge (code %{code})',
  transferUncertain: 'The hotel did not confirm the charge. The amount may already be on the room.',
  chargedNotSaved:
    'The room was charged, but the payment is not on the invoice yet. Press Try again to add it. The room will not be charged again.',
  selectGuest: 'Choose guest',
  search: 'Search guests',
} as const;
