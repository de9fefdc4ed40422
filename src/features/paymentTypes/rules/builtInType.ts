import type { PaymentType } from '../types';

/** A type of which the back office has told nothing. */
export const builtInType = (paymentTypeId: number, description = ''): PaymentType => ({
  paymentTypeId,
  description,
  paying: true,
  additionalInfo: false,
  toFiscal: false,
  tip: false,
});
