import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import type { InvoicePayment } from '@/features/invoice/types';

/**
 * The back office takes a payment whose money is back on its card off its copy of the bill, and no till brings it back
 * there. Rejects when it can't be asked.
 */
export async function hasGoneBack({ invoiceNo, rowId }: InvoicePayment): Promise<boolean> {
  const payments = (await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo)))?.invoice.payments;
  return !!payments && !payments.some((payment) => payment.rowId === rowId);
}
