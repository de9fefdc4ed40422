import { CREDIT_BILL } from '@/core/constants/codes';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { Invoice } from '@/features/invoice/types';

const OWN_REFERENCE = /^(Mozrest:|$)/;

/** Only rows go over to another bill: whatever money or debt a bill has of its own must stay with it. */
export const isInvoiceMergeable = (invoice: Invoice): boolean =>
  invoice.payments.length === 0 &&
  OWN_REFERENCE.test(invoice.referenceNo ?? '') &&
  invoice.invoiceMode !== CREDIT_BILL &&
  !invoice.closed &&
  !invoice.canceled &&
  !invoice.isOverThere &&
  !isInvoiceLockedForEdit(invoice);
