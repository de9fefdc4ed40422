import { PaymentTypeId } from '@/core/constants/enums';
import type { InvoicePayment } from '@/features/invoice/types';

const { emv, emvTip, hotelPay } = PaymentTypeId;

/** Whoever took the money has to give it back: a terminal does, and a hotel, and a gift card service. */
const TAKEN_ELSEWHERE: ReadonlySet<number> = new Set([emv, emvTip]);

interface Others {
  giftoPaymentTypeId?: number;
  isHotelIntegrationActive: boolean;
}

/** Whether the cashier can take the payment back by handing the money over. */
export function isPaymentDeletable({ paymentType, clientName }: InvoicePayment, others: Others): boolean {
  if (paymentType === others.giftoPaymentTypeId || TAKEN_ELSEWHERE.has(paymentType)) return false;
  return paymentType !== hotelPay || (!others.isHotelIntegrationActive && !clientName);
}
