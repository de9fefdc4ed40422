import { PaymentTypeId } from '@/core/constants/enums';
import { takesPayments } from '@/features/invoice/rules/stored';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';

/** It takes nothing more here: what was paid on it elsewhere may not be known. */
export const isOver = (invoice: Invoice | undefined): boolean => !takesPayments(invoice) || invoice.canceled;

/** What this till has asked for, and not another one that charges the same bill to a room. */
export const chargedFrom =
  (cashpointId: number | undefined) =>
  ({ paymentType, posId }: Pick<InvoicePayment, 'paymentType' | 'posId'>): boolean =>
    paymentType === PaymentTypeId.hotelPay && (!posId || !cashpointId || posId === cashpointId);
