/*
 * Decides which payment types a cashpoint shows, which of them take tips and whether a sum may be
 * changed, from the back office's flags and the settings passed in. Lists are filtered, so the
 * given order stays, and a type marked as tip appears only among the tips, any other only among
 * the payments. Types below FIRST_OWN_TYPE go by fixed flag names, those from it upwards by a flag
 * that ends in their number. Whether a missing flag means yes or no differs from type to type, so
 * the two kinds of check can't be swapped.
 */
import { ALLOWED_PAYMENT_TYPES } from '@/core/constants/codes';
import { PaymentTypeId } from '@/core/constants/enums';
import { getParameterCaseInsensitive, getPosConfig } from '@/core/utils/config';
import type { PosConfigEntry } from '@/features/config/types';
import { FIRST_OWN_TYPE } from '@/features/paymentTypes/rules/companyTypes';
import type { PaymentAvailability, PaymentType } from '../types';

/** A flag of the back office, whatever its spelling; nothing when it isn't there. */
const flagOf = (availability: PaymentAvailability, name: string): boolean | undefined =>
  getParameterCaseInsensitive(availability, name) ?? undefined;

/** Before the back office has told what the cashpoint may use, nothing is held back. */
const isLoaded = (availability: PaymentAvailability): boolean => Object.keys(availability).length > 0;

interface Offer {
  availability: PaymentAvailability;
  isCRMEnabled: boolean;
  hotelPayAvailable: boolean;
}

/**
 * A missing flag is undefined: it counts as off here, and as on in isNotOff.
 */
const isOn = ({ availability }: Offer, name: string): boolean => flagOf(availability, name) === true;
const isNotOff = ({ availability }: Offer, name: string): boolean => flagOf(availability, name) !== false;

/**
 * A built-in type without an entry needs no flag. The two emv types read one flag in opposite
 * ways, so once flags are loaded exactly one of them passes: emv when enableFakeEMV is missing or
 * false.
 */
const offers: Readonly<Record<number, (offer: Offer) => boolean>> = {
  [PaymentTypeId.emv]: (offer) => !isOn(offer, 'enableFakeEMV'),
  [PaymentTypeId.fakeEmv]: (offer) => isOn(offer, 'enableFakeEMV'),
  [PaymentTypeId.customPayment]: (offer) => isOn(offer, 'enableCustomPay'),
  [PaymentTypeId.bankTransfer]: (offer) => isOn(offer, 'enableTransactions'),
  [PaymentTypeId.hotelPay]: (offer) => offer.hotelPayAvailable && isOn(offer, 'enableHotelPay'),
  [PaymentTypeId.discountPayCard]: (offer) => offer.isCRMEnabled && isNotOff(offer, 'enableDiscountPayCard'),
  [PaymentTypeId.creditCard]: (offer) => offer.isCRMEnabled && isNotOff(offer, 'enableCreditCard'),
  [PaymentTypeId.bonusPayment]: (offer) => offer.isCRMEnabled && isOn(offer, 'enableBonusPay'),
};

function isOffered(paymentTypeId: number, offer: Offer): boolean {
  // Comes before the check for loaded flags, so a built-in type outside the list stays hidden even
  // while nothing is known yet.
  if (paymentTypeId < FIRST_OWN_TYPE && !ALLOWED_PAYMENT_TYPES.includes(paymentTypeId)) return false;
  if (!isLoaded(offer.availability)) return true;
  if (paymentTypeId >= FIRST_OWN_TYPE) return isNotOff(offer, `enableCstmPay_${paymentTypeId}`);
  return offers[paymentTypeId]?.(offer) ?? true;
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
  const offer = { availability, isCRMEnabled, hotelPayAvailable };
  return paymentTypes.filter(({ paymentTypeId, tip }) => {
    if (tip) return false;
    // Has to come before isOffered: the gift card goes by its own switch and not by the flags.
    // With an unconfirmed attempt it stays in the list even when giftoEnabled is false.
    if (paymentTypeId === giftoPaymentTypeId) return giftoAttemptUnconfirmed || giftoEnabled;
    return isOffered(paymentTypeId, offer);
  });
}

/** The ways to give a tip beside the payment. */
export const getAllowedTips = (
  paymentTypes: readonly PaymentType[],
  availability: PaymentAvailability,
): PaymentType[] =>
  paymentTypes.filter(({ paymentTypeId, tip }) => {
    if (!tip) return false;
    if (paymentTypeId === PaymentTypeId.customPayment) return flagOf(availability, 'enableCustomPay') === true;
    // There is no check for loaded flags here: with an empty set, own types may take tips and
    // customPayment may not.
    return paymentTypeId >= FIRST_OWN_TYPE && flagOf(availability, `enableCstmPay_${paymentTypeId}`) !== false;
  });

const CHANGEABLE: Readonly<Record<number, string>> = {
  [PaymentTypeId.cash]: 'CanChangeCashSum',
  [PaymentTypeId.emv]: 'CanChangeBankSum',
  [PaymentTypeId.fakeEmv]: 'CanChangeBankSum',
  [PaymentTypeId.tapToPay]: 'CanChangeBankSum',
  [PaymentTypeId.customPayment]: 'CanChangeCustomSum',
  [PaymentTypeId.bankTransfer]: 'CanChangeTransferSum',
  [PaymentTypeId.hotelPay]: 'CanChangeHotelSum',
  [PaymentTypeId.discountPayCard]: 'canChangeClientSum',
  [PaymentTypeId.creditCard]: 'CanChangeCreditSum',
  [PaymentTypeId.bonusPayment]: 'CanChangeBonusSum',
  [PaymentTypeId.paidInWeb]: 'CanChangeTransferSum',
};

/** Whether the cashier may enter another sum than the one proposed. */
export function mayChangeSum(paymentTypeId: number, availability: PaymentAvailability): boolean {
  if (!isLoaded(availability)) return true;
  const flag = CHANGEABLE[paymentTypeId];
  if (flag) return flagOf(availability, flag) === true;
  // Own types may be changed unless their flag is false. A built-in type without an entry in
  // CHANGEABLE ends here too, and gets false.
  return paymentTypeId >= FIRST_OWN_TYPE && flagOf(availability, `changeCstmPay_${paymentTypeId}`) !== false;
}
