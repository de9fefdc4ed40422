/*
 * Estonian texts for voiding an invoice: the confirmation, the reason, and refusals over existing
 * payments or a printed interim bill.
 */
import type { FinishedTranslation } from '../key';

export const voiding: FinishedTranslation['voiding'] = {
  voidInvoice: 'Tühista arve',
  errInvoiceHasPayments: 'Enne arve tühistamist tühista selle maksed',
  errTempBillPrinted: 'Vahearve on prinditud. Arve tühistamiseks pöördu juhataja poole.',
  confirmVoiding: 'Kas tühistada see arve?',
  voidComment: 'Põhjus',
};
