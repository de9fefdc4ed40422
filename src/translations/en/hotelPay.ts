/**
 * English wording for charging an invoice to a hotel room, mostly for when the till and the hotel
 * may disagree. The texts keep apart a room that was not charged, one that may have been, and one
 * that was charged without the payment being on the invoice. Those on double payment begin with
 * what to do, and paidTooMuch must have %{tooMuch} within its first 45 characters, as in "Give
 * back %{tooMuch}".
 */
export const hotelPay = {
  title: 'Room charge',
  hotel: 'Hotel',
  roomNumber: 'Room number',
  unconfirmed:
    'Charging %{amount} to room %{room} (%{guest}) was not confirmed. The room may have been charged. Press Try again. It will not be charged twice.',
  charged:
    'Room %{room} (%{guest}) was charged %{amount}, but the payment is not on the invoice yet. Press Try again to add it.',
  payAnotherWayWarning:
    'Go on only if you are sure that the room was not charged. Check it in the hotel system. Otherwise the invoice may be paid twice.',
  voidCharged: 'This invoice has been charged to a room and cannot be voided. Pay the rest, then credit the invoice.',
  notCharged: 'The room was not charged',
  notFound:
    'No charge was found for this invoice yet. If the hotel system does not show one either, press Pay another way.',
  refused: 'The room was not charged: %{reason}',
  paidTooMuch:
    'Give back %{tooMuch}: room %{room} was charged %{amount} for invoice %{invoiceNo}, which was also paid another way or has become cheaper',
  chargedAfterEnd:
    'Check whether invoice %{invoiceNo} was paid twice: room %{room} was charged %{amount} for it after it had been closed elsewhere',
  leftOpen:
    'Check room %{room} in the hotel system: invoice %{invoiceNo} was closed elsewhere, and the room may have been charged %{amount} for it, too',
} as const;
