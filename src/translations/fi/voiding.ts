/*
 * Finnish texts for voiding an invoice: payments have to be voided first, and a printed interim
 * bill calls for a manager.
 */
import type { FinishedTranslation } from '../key';

export const voiding: FinishedTranslation['voiding'] = {
  voidInvoice: 'Mitätöi lasku',
  errInvoiceHasPayments: 'Mitätöi maksut ennen laskun mitätöintiä',
  errTempBillPrinted: 'Laskusta on tulostettu välilasku. Pyydä esihenkilöä mitätöimään lasku.',
  confirmVoiding: 'Mitätöidäänkö lasku?',
  voidComment: 'Syy',
};
