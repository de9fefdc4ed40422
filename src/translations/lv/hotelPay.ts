/*
 * Latvian texts for charging an invoice to a hotel room, including cases where the hotel's bill
 * and the till's invoice may disagree.
 */
import type { FinishedTranslation } from '../key';

/**
 * unconfirmed means that the charge may already be on the room bill; charged means that it is
 * there but the till's invoice lacks the payment. Both quote the wording of tryAgain in the button
 * texts. notFound says that nothing was found yet, which is weaker than notCharged, so it sends
 * the user to the hotel's system before paying another way. In paidTooMuch, %{tooMuch} is the part
 * to hand back and %{amount} the room charge.
 */
export const hotelPay: FinishedTranslation['hotelPay'] = {
  title: 'Istabas rēķins',
  hotel: 'Viesnīca',
  roomNumber: 'Istabas numurs',
  unconfirmed:
    'Viesnīca nav apstiprinājusi, ka istabas %{room} rēķinā (%{guest}) ir ierakstīts %{amount}. Iespējams, summa tur jau ir. Nospiediet „Mēģināt vēlreiz”. Otrreiz to neierakstīs.',
  charged:
    'Istabas %{room} rēķinā (%{guest}) ir ierakstīts %{amount}, bet kases rēķinā maksājuma vēl nav. Nospiediet „Mēģināt vēlreiz”, lai to pievienotu.',
  payAnotherWayWarning:
    'Turpiniet tikai tad, ja droši zināt, ka istabas rēķinā nekas nav ierakstīts. Pārbaudiet to viesnīcas sistēmā. Citādi rēķins var tikt apmaksāts divreiz.',
  voidCharged:
    'Summa jau ir ierakstīta istabas rēķinā, tāpēc šo rēķinu nevar anulēt. Apmaksājiet atlikušo summu un pēc tam izrakstiet kredītrēķinu.',
  notCharged: 'Istabas rēķinā nekas nav ierakstīts',
  notFound:
    'Par šo rēķinu istabas rēķinā vēl nekas nav atrasts. Ja arī viesnīcas sistēmā nekā nav, nospiediet „Maksāt citādi”.',
  refused: 'Istabas rēķinā nekas nav ierakstīts: %{reason}',
  paidTooMuch:
    'Atdodiet pārmaksu %{tooMuch}: istabas %{room} rēķinā ierakstīts %{amount} par rēķinu %{invoiceNo}, kas apmaksāts arī citādi vai tikmēr kļuvis lētāks',
  chargedAfterEnd:
    'Pārbaudiet, vai nav divreiz apmaksāts rēķins %{invoiceNo}: istabas %{room} rēķinā par to ierakstīts %{amount}, kaut gan tas jau bija aizvērts citur',
  leftOpen:
    'Pārbaudiet istabu %{room} viesnīcas sistēmā: rēķins %{invoiceNo} tika aizvērts citur, un par to, iespējams, arī istabas rēķinā ir ierakstīts %{amount}',
};
