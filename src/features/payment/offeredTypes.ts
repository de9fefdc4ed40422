import type { ComponentType } from 'react';
import { PaymentTypeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import { isModuleActive } from '@/features/config/selectors';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { getAvailablePaymentTypes } from '@/features/paymentTypes/rules/availability';
import type { PaymentType } from '@/features/paymentTypes/types';
import { GIFTO_PAYMENT_TYPE } from './rules/builtInTypes';
import { selectPayment } from './selectors';

/** A till where clients and their cards are known. */
export const isCRMEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.crm) && !!getConfigCaseInsensitive(state.config.config, 'EnableClients').intValue;

function isTakenHere(paymentTypeId: number): boolean {
  const { needsOnlySum, isClientCard } = paymentFacts(paymentTypeId);
  if (paymentTypeId === PaymentTypeId.bonusPayment && !service('handleBonusPayment')) return false;
  // These also need to know who pays.
  if (isClientCard || paymentTypeId === PaymentTypeId.bankTransfer) return !!service('paymentClients');
  return !!needsOnlySum;
}

/** Who takes a payment of this type: a view of its own, or the one that asks for a sum. Nothing when nobody can. */
export function viewOfPayment(state: RootState, paymentTypeId: number): 'sum' | ComponentType | undefined {
  const own = service('paymentMethodView')?.(state, paymentTypeId);
  if (own) return own;
  const { everyPayConfig } = selectPayment(state);
  const isPaidOnPhone = everyPayConfig.isActive && everyPayConfig.paymentTypeId === paymentTypeId;
  return !isPaidOnPhone && isTakenHere(paymentTypeId) ? 'sum' : undefined;
}

/** The ways to pay this bill, in the order in which they are shown. */
export function offeredPaymentTypes(state: RootState, invoiceNo: number): PaymentType[] {
  const { paymentTypes, availablePaymentTypes } = selectPayment(state);
  const gifto = service('giftoStatus')?.(state, invoiceNo);
  const offered = getAvailablePaymentTypes({
    paymentTypes,
    availablePaymentTypes,
    posConfig: [],
    isCRMEnabled: isCRMEnabled(state),
    hotelPayAvailable: service('isHotelPayAvailable')?.(state) ?? false,
    giftoPaymentTypeId: gifto?.paymentTypeId,
    giftoEnabled: gifto?.isEnabled,
    giftoAttemptUnconfirmed: gifto?.isAttemptUnconfirmed,
  }).filter(({ paymentTypeId }) => viewOfPayment(state, paymentTypeId));
  const isGiftoMissing =
    gifto?.isAttemptUnconfirmed && !offered.some(({ paymentTypeId }) => paymentTypeId === gifto.paymentTypeId);
  if (isGiftoMissing) offered.push({ ...GIFTO_PAYMENT_TYPE, paymentTypeId: gifto.paymentTypeId });
  return offered.sort((a, b) => a.paymentTypeId - b.paymentTypeId);
}
