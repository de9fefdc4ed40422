import type { RootState } from '@/core/store/state';
import { selectCashStep } from '@/features/config/selectors';
import { canCloseInvoice } from '@/features/invoice/rules/payments';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { Invoice } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';

/**
 * While a guest pays in an app of their own nothing may change the sum. And nobody can pay any more for what is put on a
 * bill that was ended at another till.
 */
export function refuseLocked(state: RootState, invoice: Invoice): PlainTranslationKey | null {
  if (invoice.own.isOverThere) return 'labels.invoice.invoiceClosedFromAnotherPOS';
  if (!isInvoiceLockedForEdit(invoice)) return null;
  return canCloseInvoice(invoice, selectCashStep(state))
    ? 'labels.invoice.invoiceLockFullyPaid'
    : 'labels.invoice.invoiceLockPaymentInProgress';
}
