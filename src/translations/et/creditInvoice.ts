/*
 * Estonian texts for crediting an invoice: choosing what is returned and why, then moving the
 * money back to the card. Several of them say why an invoice cannot be credited now, and what to
 * do first.
 */
import type { FinishedTranslation } from '../key';

/**
 * cannotCredit is about a credit note, which cannot itself be credited, while validationError is
 * the general refusal. When the money could not be moved back to the card, another payment type is
 * offered. reversalUnclear makes no such offer, since the money may already be on its way and
 * would then be returned twice.
 */
export const creditInvoice: FinishedTranslation['creditInvoice'] = {
  creditInvoiceTitle: 'Kreeditarve',
  cannotCredit: 'Kreeditarvet ei saa krediteerida',
  validationError: 'Seda arvet ei saa krediteerida',
  salepointNotAllowed: 'See arve kuulub teisele müügikohale. Krediteeri see seal.',
  rowsCredited: 'Kõik selle arve read on juba krediteeritud',
  creditedMeanwhile: 'Osa sellest on vahepeal krediteeritud. Kontrolli, mida saab veel tagastada.',
  unfinishedCredit: 'Enne tuleb lõpetada kreeditarve %{invoiceNo}',
  needsShift: 'Arvet saab krediteerida ainult vahetuse ajal. Kõigepealt alusta vahetust.',
  selectAll: 'Vali kõik',
  enterReturnReasonForProduct: 'Tagastuse põhjus: %{productName}',
  returnReasonQuick: 'Sagedased põhjused',
  returnReason: 'Tagastuse põhjus',
  specifyReason: 'Sisesta põhjus',
  invoiceCardPaymentReversal: 'Kas kanda %{paymentSum} kaardile tagasi?',
  invoiceCardPaymentReversalFailedTitle:
    'Raha ei õnnestunud kaardile tagasi kanda. Kas krediteerida teise makseviisiga?',
  reversalUnclear: 'Pole veel selge, kas raha läks kaardile tagasi',
  returnAmount: 'Tagastatav kogus',
  quickOptions: 'Kiirvalik',
  creditLastInvoice: 'Krediteeri viimane arve',
  creditInvoice: 'Kreeditarve',
};
