/*
 * Looks a payment type up by id in the store; undefined when none matches.
 */
import type { RootState } from '@/core/store/state';
import type { PaymentType } from './types';

export const selectPaymentType = (state: RootState, paymentTypeId: number | undefined): PaymentType | undefined =>
  state.payment.root.paymentTypes.find((type) => type.paymentTypeId === paymentTypeId);
