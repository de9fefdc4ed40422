/*
 * Latvian texts for crediting an invoice: choosing rows and amounts, giving reasons, returning
 * money to a card, and refusals.
 */
import type { FinishedTranslation } from '../key';

/**
 * cannotCredit is about an invoice that is itself a credit invoice, while validationError gives no
 * cause. rowsCredited says that all rows have been returned, creditedMeanwhile only a part.
 * reversalUnclear must not read as a failure: it is not yet known whether the money went back to
 * the card.
 */
export const creditInvoice: FinishedTranslation['creditInvoice'] = {
  creditInvoiceTitle: 'Kredītrēķins',
  cannotCredit: 'Kredītrēķinam nevar izrakstīt kredītrēķinu',
  validationError: 'Šim rēķinam nevar izrakstīt kredītrēķinu',
  salepointNotAllowed: 'Šis rēķins pieder citai tirdzniecības vietai. Izrakstiet kredītrēķinu tur.',
  rowsCredited: 'Visas šī rēķina pozīcijas jau ir atgrieztas',
  creditedMeanwhile: 'Daļa no tā tikmēr jau ir atgriezta. Pārbaudiet, ko vēl var atgriezt.',
  unfinishedCredit: 'Vispirms jāpabeidz kredītrēķins %{invoiceNo}',
  needsShift: 'Kredītrēķinu var izrakstīt tikai maiņas laikā. Vispirms sāciet maiņu.',
  selectAll: 'Atlasīt visu',
  enterReturnReasonForProduct: 'Atgriešanas iemesls: %{productName}',
  returnReasonQuick: 'Biežākie iemesli',
  returnReason: 'Atgriešanas iemesls',
  specifyReason: 'Ievadiet iemeslu',
  invoiceCardPaymentReversal: 'Vai atgriezt %{paymentSum} kartē?',
  invoiceCardPaymentReversalFailedTitle: 'Neizdevās atgriezt naudu kartē. Vai atmaksāt ar citu maksājuma veidu?',
  reversalUnclear: 'Vēl nav skaidrs, vai nauda ir atgriezta kartē',
  returnAmount: 'Atgriežamais daudzums',
  quickOptions: 'Ātrā izvēle',
  creditLastInvoice: 'Kredītrēķins pēdējam rēķinam',
  creditInvoice: 'Kredītrēķins',
};
