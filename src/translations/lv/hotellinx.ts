/*
 * Latvian texts for Hotellinx room charges: connection trouble, reasons for a refusal and the
 * guest search.
 */
import type { FinishedTranslation } from '../key';

/**
 * noConnection is about reaching the Hotellinx server, noInternet about having no internet at all.
 * transferUncertain must not sound like a refusal, since the sum may already be on the room bill.
 * chargedNotSaved says that trying again adds the payment to the till's invoice without a second
 * charge.
 */
export const hotellinx: FinishedTranslation['hotellinx'] = {
  noHotels: 'Nav iestatīta neviena viesnīca. Pievienojiet to pārvaldības vidē.',
  noConnection: 'Nav savienojuma ar Hotellinx serveri. Pārbaudiet tīklu un mēģiniet vēlreiz.',
  noInternet: 'Nav interneta savienojuma, tāpēc Hotellinx nav sasniedzams',
  communicationError: 'Hotellinx servera atbilde nav saprotama. Mēģiniet vēlreiz.',
  accountNotExist: 'Šai istabai Hotellinx sistēmā nav rēķina',
  accountNotOpen: 'Šīs istabas rēķins nav atvērts',
  guestCheckedOut: 'Viesis jau ir izrakstījies no viesnīcas',
  noCredit: 'Šis viesis nevar maksāt ar istabas rēķinu',
  wrongAmount: 'Hotellinx nepieņēma summu',
  declinedWithCode: 'Hotellinx noraidīja maksājumu (kods %{code})',
  transferUncertain: 'Viesnīca maksājumu nav apstiprinājusi. Summa, iespējams, jau ir istabas rēķinā.',
  chargedNotSaved:
    'Summa ir ierakstīta istabas rēķinā, bet kases rēķinā maksājuma vēl nav. Nospiediet „Mēģināt vēlreiz”, lai to pievienotu. Istabas rēķinā to vēlreiz neierakstīs.',
  selectGuest: 'Izvēlieties viesi',
  search: 'Meklēt viesus',
};
