import { PaymentTypeId } from '@/core/constants/enums';
import { getParameterCaseInsensitive, getPosConfig } from '@/core/utils/config';
import type { PosConfigEntry } from '@/features/config/types';
import { paymentFacts } from '../facts';
import type { FlagRule, PaymentAvailability, PaymentType } from '../types';

/** Before the back office has told what the cashpoint may use, nothing is held back. */
const isLoaded = (availability: PaymentAvailability): boolean => Object.keys(availability).length > 0;

/** Flags are found whatever their spelling. */
function holds(rule: FlagRule, availability: PaymentAvailability): boolean {
  const value = getParameterCaseInsensitive(availability, rule.flag) ?? undefined;
  return 'is' in rule ? value === rule.is : value !== rule.not;
}

interface Shop {
  isCRMEnabled: boolean;
  hotelPayAvailable: boolean;
}

function isOffered(paymentTypeId: number, availability: PaymentAvailability, shop: Shop): boolean {
  const { isNeverChosen, isClientCard, offeredWhen } = paymentFacts(paymentTypeId);
  if (isNeverChosen) return false;
  if (!isLoaded(availability)) return true;
  if (isClientCard && !shop.isCRMEnabled) return false;
  if (paymentTypeId === PaymentTypeId.hotelPay && !shop.hotelPayAvailable) return false;
  return !offeredWhen || holds(offeredWhen, availability);
}

interface AvailableTypes {
  paymentTypes: readonly PaymentType[];
  availablePaymentTypes: PaymentAvailability;
  posConfig: readonly PosConfigEntry[];
  hotelPayAvailable: boolean;
  isCRMEnabled?: boolean;
  giftoPaymentTypeId?: number | null;
  giftoEnabled?: boolean;
  /** Nobody knows yet whether the gift card was charged: only it may finish the payment. */
  giftoAttemptUnconfirmed?: boolean;
}

/** The ways to pay at this cashpoint, in the given order. */
export function getAvailablePaymentTypes({
  paymentTypes,
  availablePaymentTypes: availability,
  posConfig,
  hotelPayAvailable,
  isCRMEnabled = false,
  giftoPaymentTypeId,
  giftoEnabled = false,
  giftoAttemptUnconfirmed = false,
}: AvailableTypes): PaymentType[] {
  if (getPosConfig(posConfig, 'WAITERMODE').booleanValue) return [];
  const shop = { isCRMEnabled, hotelPayAvailable };
  return paymentTypes.filter(({ paymentTypeId, tip }) => {
    if (tip) return false;
    if (paymentTypeId === giftoPaymentTypeId) return giftoAttemptUnconfirmed || giftoEnabled;
    return isOffered(paymentTypeId, availability, shop);
  });
}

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
