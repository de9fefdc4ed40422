import { CREDIT_BILL } from '@/core/constants/codes';
import type { RootState } from '@/core/store/state';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { Invoice } from '@/features/invoice/types';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { knowsRows } from '../../operations/sums';

const OWN_REFERENCE = /^(Mozrest:|$)/;

/** In an outage a till may have heard of a bill without what stands on it. */
export const isKnownWhole = (state: RootState, { invoiceNo, invoiceSum, own }: Invoice): boolean =>
  !own.synced || !invoiceSum || knowsRows(state, invoiceNo);

/** Only rows go over to another bill: whatever money or debt a bill has of its own must stay with it. */
export const isInvoiceMergeable = (state: RootState, invoice: Invoice): boolean =>
  invoice.payments.length === 0 &&
  OWN_REFERENCE.test(invoice.referenceNo ?? '') &&
  invoice.invoiceMode !== CREDIT_BILL &&
  !invoice.closed &&
  !invoice.canceled &&
  !invoice.own.isOverThere &&
  !isInvoiceLockedForEdit(invoice) &&
  isKnownWhole(state, invoice) &&
  openCharge(state, invoice.invoiceNo) === null;
