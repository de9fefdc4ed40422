/*
 * Finnish texts for charging a room through Hotellinx: guest search, connection trouble and the
 * reasons for refusing a charge.
 */
import type { FinishedTranslation } from '../key';

/**
 * declinedWithCode is a plain refusal, transferUncertain leaves open whether the room was charged,
 * and chargedNotSaved says that it was. These three mustn't be worded alike, or a user could take
 * payment twice.
 */
export const hotellinx: FinishedTranslation['hotellinx'] = {
  noHotels: 'Hotellia ei ole määritetty. Lisää se taustajärjestelmässä.',
  noConnection: 'Ei yhteyttä Hotellinx-palvelimeen. Tarkista verkko ja yritä uudelleen.',
  noInternet: 'Internetyhteyttä ei ole, joten Hotellinxiin ei saada yhteyttä',
  communicationError: 'Hotellinx-palvelimelta tuli odottamaton vastaus. Yritä uudelleen.',
  accountNotExist: 'Huoneella ei ole tiliä Hotellinxissä',
  accountNotOpen: 'Huoneen tili ei ole auki',
  guestCheckedOut: 'Vieras on jo lähtenyt hotellista',
  noCredit: 'Vieras ei voi maksaa huonelaskulla',
  wrongAmount: 'Hotellinx ei hyväksynyt summaa',
  declinedWithCode: 'Hotellinx hylkäsi veloituksen (koodi %{code})',
  transferUncertain: 'Hotelli ei vahvistanut veloitusta. Summa on ehkä jo huonelaskulla.',
  chargedNotSaved:
    'Huoneelta veloitettiin, mutta maksu ei ole vielä laskulla. Lisää se painamalla ”Yritä uudelleen”. Huoneelta ei veloiteta toista kertaa.',
  selectGuest: 'Valitse vieras',
  search: 'Hae vieraita',
};
