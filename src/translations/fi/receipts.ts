/*
 * Finnish texts for receipts and other printouts: names for the kinds of ticket, and notices about
 * those that didn't come out. The notices differ by what the user has to do: a receipt can be
 * printed again, but an order that missed the kitchen has to be passed on to the cooks in person.
 */
import type { FinishedTranslation } from '../key';

/**
 * notThereYet and orderNotThereYet both mean that the ticket prints later at another till, but
 * only the order text sends the user to the kitchen at once. maybeThereAlready guards against
 * cooking the same order twice. otherPosNotPrinted can't name the ticket, so it sends the user to
 * ask at the other till.
 */
export const receipts: FinishedTranslation['receipts'] = {
  time: 'Aika',
  sum: 'Summa',
  turnover: 'Myynti',
  selectTempBillClients: 'Valitse vieraat',
  selectAllClients: 'Kaikki vieraat',
  voidInvCount: 'Mitätöidyt laskut',
  voidInvSum: 'Mitätöity summa',
  createTempBills: 'Tulosta välilaskut',
  receiptOf: 'Kuitti %{invoiceNo}',
  tempBillOf: 'Välilasku %{invoiceNo}',
  orderOf: 'Tilaus %{invoiceNo}',
  cancelledOrderOf: 'Peruttu tilaus %{invoiceNo}',
  courseCallOf: 'Ruokalajipyyntö %{invoiceNo}',
  queueNumberOf: 'Jononumero %{number}',
  giftCardsOf: 'Lahjakortit %{numbers}',
  discountCodesOf: 'Alennuskoodit %{numbers}',
  cardSlip: 'Korttikuitti',
  notBuilt: 'Kuittia %{invoiceNo} ei voitu tulostaa. Tulosta se uudelleen laskuhistoriasta.',
  testReceipt: 'Testikuitti',
  testSent: 'Testikuitti on tulostimella. Jos mitään ei tule, tarkista tulostimen paperi ja kansi.',
  testSentToPos: 'Testikuitti on matkalla kassalle %{pos}. Jos mitään ei tule, tarkista sen tulostin.',
  testNotPrinted:
    'Testikuitti ei tulostunut. Tarkista, että tulostin on päällä, siinä on paperia ja se on liitetty näiden asetusten mukaan.',
  notPrinted: 'Ei tulostunut: %{ticket}. Tarkista tulostin: %{printer}.',
  pressToPrint: 'Tulosta uudelleen painamalla tästä.',
  orderNotBuilt: 'Laskun %{invoiceNo} tilausta ei voitu tulostaa. Kerro tilaus keittiölle itse.',
  orderNotPrinted:
    '%{ticket} ei mennyt keittiöön: kohteella ”%{printer}” ei ole täällä tulostinta. Kerro tilaus keittiölle itse.',
  maybeThereAlready: 'Ehkä jo tulostettu: älä valmista kahdesti',
  notThereYet: 'Ei vielä kassalla %{pos}: %{ticket}. Tulostuu siellä myöhemmin.',
  orderNotThereYet:
    'Kerro keittiölle itse jo nyt: %{ticket}. Se ei ole vielä kassalla %{pos} ja tulostuu siellä myöhemmin.',
  ofOtherPos: 'Toisen kassan tuloste %{time}',
  otherPosNotPrinted:
    'Ei tulostunut: toisen kassan tuloste. Kysy siltä kassalta, mikä se oli, ja tarkista tulostin ”%{printer}”: Asetukset > Laitteet.',
};
