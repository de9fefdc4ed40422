/*
 * Russian texts for voiding an invoice. Payments must be returned first, and after a preliminary
 * bill a manager is needed.
 */
import type { FinishedTranslation } from '../key';

export const voiding: FinishedTranslation['voiding'] = {
  voidInvoice: 'Аннулировать счёт',
  errInvoiceHasPayments: 'Прежде чем аннулировать счёт, верните его оплату',
  errTempBillPrinted: 'Предчек уже напечатан. Попросите менеджера аннулировать этот счёт.',
  confirmVoiding: 'Аннулировать этот счёт?',
  voidComment: 'Причина',
};
