/*
 * Estonian texts for what can go wrong when a room is charged through Hotellinx, and for finding
 * the guest.
 */
import type { FinishedTranslation } from '../key';

/**
 * Keep transferUncertain and chargedNotSaved distinct. In the first the hotel did not confirm, so
 * the sum may or may not be on the room account. In the second it is there and just the payment on
 * the invoice is missing, which trying again adds without a second charge.
 */
export const hotellinx: FinishedTranslation['hotellinx'] = {
  noHotels: 'Ühtegi hotelli pole seadistatud. Lisa hotell halduskeskkonnas.',
  noConnection: 'Hotellinxi serveriga pole ühendust. Kontrolli võrku ja proovi uuesti.',
  noInternet: 'Internetiühendus puudub, seega ei saa Hotellinxiga ühendust',
  communicationError: 'Hotellinxi server andis ootamatu vastuse. Proovi uuesti.',
  accountNotExist: 'Sellel toal pole Hotellinxis kontot',
  accountNotOpen: 'Selle toa konto pole avatud',
  guestCheckedOut: 'Külaline on hotellist lahkunud',
  noCredit: 'See külaline ei saa toa kontole osta',
  wrongAmount: 'Hotellinx ei võtnud summat vastu',
  declinedWithCode: 'Hotellinx lükkas kande tagasi (kood %{code})',
  transferUncertain: 'Hotell ei kinnitanud kannet. Summa võib juba toa kontol olla.',
  chargedNotSaved:
    'Summa on toa kontol, aga makset pole veel arvel. Lisamiseks vajuta „Proovi uuesti“. Toa kontole seda uuesti ei kanta.',
  selectGuest: 'Vali külaline',
  search: 'Otsi külalist',
};
