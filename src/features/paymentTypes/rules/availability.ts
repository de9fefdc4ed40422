import { getParameterCaseInsensitive } from '@/core/utils/config';
import { paymentFacts } from '../facts';
import type { FlagRule, PaymentAvailability, PaymentType } from '../types';

/** Before the back office has told what the cashpoint may use, nothing is held back. */
const isLoaded = (availability: PaymentAvailability): boolean => Object.keys(availability).length > 0;

/** Flags are found whatever their spelling. */
function holds(rule: FlagRule, availability: PaymentAvailability): boolean {
  const value = getParameterCaseInsensitive(availability, rule.flag) ?? undefined;
  return 'is' in rule ? value === rule.is : value !== rule.not;
}

/** The types with which this cashpoint may take payments, in the given order. */
export const getAvailablePaymentTypes = (
  paymentTypes: readonly PaymentType[],
  availability: PaymentAvailability,
): PaymentType[] =>
  paymentTypes.filter(({ paymentTypeId, tip }) => {
    const { isNeverChosen, offeredWhen } = paymentFacts(paymentTypeId);
    if (tip || isNeverChosen) return false;
    return !offeredWhen || !isLoaded(availability) || holds(offeredWhen, availability);
  });

/** The ways to give a tip beside the payment. */
export const getAllowedTips = (
  paymentTypes: readonly PaymentType[],
  availability: PaymentAvailability,
): PaymentType[] =>
  paymentTypes.filter(({ paymentTypeId, tip }) => {
    const { mayBeTip, offeredWhen } = paymentFacts(paymentTypeId);
    return tip && !!mayBeTip && !!offeredWhen && holds(offeredWhen, availability);
  });

/** Whether the cashier may enter another sum than the one proposed. */
export function mayChangeSum(paymentTypeId: number, availability: PaymentAvailability): boolean {
  if (!isLoaded(availability)) return true;
  const { changeableWhen } = paymentFacts(paymentTypeId);
  return !!changeableWhen && holds(changeableWhen, availability);
}
