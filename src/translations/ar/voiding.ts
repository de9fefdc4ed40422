/*
 * Arabic wording for voiding an invoice.
 */
import type { FinishedTranslation } from '../key';

/**
 * Payments have to be reversed first, and a printed preliminary bill needs a supervisor.
 */
export const voiding: FinishedTranslation['voiding'] = {
  voidInvoice: 'إلغاء الفاتورة',
  errInvoiceHasPayments: 'اعكس عمليات الدفع قبل إلغاء هذه الفاتورة',
  errTempBillPrinted: 'طُبعت فاتورة مبدئية. اطلب من المشرف إلغاء هذه الفاتورة.',
  confirmVoiding: 'هل تريد إلغاء هذه الفاتورة؟',
  voidComment: 'السبب',
};
