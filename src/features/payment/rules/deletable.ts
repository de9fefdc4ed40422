import { PaymentTypeId } from '@/core/constants/enums';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';

interface Others {
  giftoPaymentTypeId?: number;
  isHotelIntegrationActive: boolean;
}

/** Whether the cashier can take the payment back by handing the money over. */
export function isPaymentDeletable({ paymentType, clientName }: InvoicePayment, others: Others): boolean {
  if (paymentType === others.giftoPaymentTypeId || paymentFacts(paymentType).isKeptByTaker) return false;
  return paymentType !== PaymentTypeId.hotelPay || (!others.isHotelIntegrationActive && !clientName);
}
