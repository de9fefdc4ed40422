import { PaymentTypeId } from '@/core/constants/enums';
import type { PaymentType } from '@/features/paymentTypes/types';

/** A type of which the back office has told nothing. */
export const builtIn = { paying: true, additionalInfo: false, toFiscal: false, tip: false };

/** Whoever offers it gives it the configured number. */
export const GIFTO_PAYMENT_TYPE: Omit<PaymentType, 'paymentTypeId'> = { ...builtIn, description: 'Gifto' };

export const TAP_TO_PAY_PAYMENT_TYPE: PaymentType = {
  ...builtIn,
  paymentTypeId: PaymentTypeId.tapToPay,
  description: 'labels.payment.tapToPay',
};
