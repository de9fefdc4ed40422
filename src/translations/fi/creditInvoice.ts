/*
 * Finnish texts for crediting an invoice: choosing rows and amounts, giving a reason and returning
 * money to a card. The refusals differ in what the user does next, such as going to another sale
 * point, finishing an open credit invoice or starting a shift.
 */
import type { FinishedTranslation } from '../key';

/**
 * reversalUnclear is kept apart from the failed title: it says that the card refund is still
 * unknown, so it must not read as a failure.
 */
export const creditInvoice: FinishedTranslation['creditInvoice'] = {
  creditInvoiceTitle: 'Hyvityslasku',
  cannotCredit: 'Hyvityslaskua ei voi hyvittää',
  validationError: 'Tätä laskua ei voi hyvittää',
  salepointNotAllowed: 'Lasku kuuluu toiselle toimipisteelle. Hyvitä se siellä.',
  rowsCredited: 'Kaikki laskun rivit on jo hyvitetty',
  creditedMeanwhile: 'Osa näistä on sillä välin hyvitetty. Tarkista, mitä voi vielä palauttaa.',
  unfinishedCredit: 'Hyvityslasku %{invoiceNo} on ensin tehtävä loppuun',
  needsShift: 'Laskun voi hyvittää vain vuoron aikana. Aloita ensin vuoro.',
  selectAll: 'Valitse kaikki',
  enterReturnReasonForProduct: 'Palautuksen syy: %{productName}',
  returnReasonQuick: 'Yleisiä syitä',
  returnReason: 'Palautuksen syy',
  specifyReason: 'Kirjoita syy',
  invoiceCardPaymentReversal: 'Palautetaanko kortille %{paymentSum}?',
  invoiceCardPaymentReversalFailedTitle: 'Rahaa ei voitu palauttaa kortille. Hyvitetäänkö lasku toisella maksutavalla?',
  reversalUnclear: 'Ei ole vielä varmaa, palautuiko raha kortille',
  returnAmount: 'Palautettava määrä',
  quickOptions: 'Pikavalinnat',
  creditLastInvoice: 'Hyvitä viimeisin lasku',
  creditInvoice: 'Hyvityslasku',
};
