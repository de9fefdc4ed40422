import { PaymentTypeId } from '@/core/constants/enums';
import { i18n } from '@/translations/translate';
import type { PaymentType, PaymentTypeTitles } from '../types';

/** Types with a name of their own in every language; the others are called as the back office calls them. */
export const paymentTypeTitles: PaymentTypeTitles = {
  [PaymentTypeId.cash]: 'labels.cashPayment.title',
  [PaymentTypeId.emv]: 'labels.terminalPayment.title',
  [PaymentTypeId.fakeEmv]: 'labels.fakeEmv.title',
  [PaymentTypeId.bankTransfer]: 'labels.clientPayment.bankTransferTitle',
  [PaymentTypeId.hotelPay]: 'labels.hotelPay.title',
  [PaymentTypeId.discountPayCard]: 'labels.clientPayment.discountPayCardTitle',
  [PaymentTypeId.creditCard]: 'labels.clientPayment.creditCardTitle',
  [PaymentTypeId.bonusPayment]: 'labels.clientPayment.bonusTitle',
  13: 'labels.payment.paidInWebPayment',
  [PaymentTypeId.tapToPay]: 'labels.payment.tapToPay',
};

/** A type of which the back office has told nothing. */
export const builtIn = { paying: true, additionalInfo: false, toFiscal: false, tip: false };

/** Whoever offers it gives it the configured number. */
export const GIFTO_PAYMENT_TYPE: Omit<PaymentType, 'paymentTypeId'> = { ...builtIn, description: 'Gifto' };

export const TAP_TO_PAY_PAYMENT_TYPE: PaymentType = {
  ...builtIn,
  paymentTypeId: PaymentTypeId.tapToPay,
  description: 'labels.payment.tapToPay',
};

/** The name of a type in the language of the screen; a type that isn't known has none. */
export function paymentTypeName(paymentTypeId: number, paymentTypes: readonly PaymentType[]): string | undefined {
  const title = paymentTypeTitles[paymentTypeId];
  return title ? i18n.t(title) : paymentTypes.find((type) => type.paymentTypeId === paymentTypeId)?.description;
}

/** Paid with a client's card: from its account, or with its bonus money. */
export const isClientCardPayment = (paymentTypeId: number): boolean =>
  paymentTypeId === PaymentTypeId.discountPayCard ||
  paymentTypeId === PaymentTypeId.creditCard ||
  paymentTypeId === PaymentTypeId.bonusPayment;
