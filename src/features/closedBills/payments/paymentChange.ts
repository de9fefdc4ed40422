import { PaymentTypeId } from '@/core/constants/enums';
import type { PaymentChange } from '@/features/billing/reversal/types';
import type { InvoicePayment } from '@/features/invoice/types';
import type { PaymentType } from '@/features/paymentTypes/types';

/** Their money went another way than through the drawer: writing something else doesn't bring it back. */
const UNCHANGEABLE_PAYMENT_TYPES: ReadonlySet<number> = new Set([
  PaymentTypeId.emv,
  PaymentTypeId.emvTip,
  PaymentTypeId.bankTransfer,
  PaymentTypeId.hotelPay,
  PaymentTypeId.discountPayCard,
  PaymentTypeId.creditCard,
  PaymentTypeId.bonusPayment,
  PaymentTypeId.paidInWeb,
  PaymentTypeId.tapToPay,
]);

type Types = readonly PaymentType[];

/** The type chosen for a payment, by its row. */
export type ChosenTypes = Readonly<Record<number, number>>;

export const isPaymentTypeChangeable = (id: number, types: Types): boolean =>
  !UNCHANGEABLE_PAYMENT_TYPES.has(id) && types.some(({ paymentTypeId }) => paymentTypeId === id);

/** What a payment may become, what it is first: a tip stays a tip, and a sale a sale. */
export function getPaymentChangeTargets(id: number, types: Types, targets: ReadonlySet<number>): PaymentType[] {
  const own = types.find(({ paymentTypeId }) => paymentTypeId === id);
  if (!own || !isPaymentTypeChangeable(id, types)) return [];
  const others = types.filter(
    (type) =>
      type !== own &&
      targets.has(type.paymentTypeId) &&
      isPaymentTypeChangeable(type.paymentTypeId, types) &&
      type.paying === own.paying &&
      !!type.tip === !!own.tip,
  );
  return [own, ...others.sort((a, b) => a.paymentTypeId - b.paymentTypeId)];
}

const chosenType = ({ rowId, paymentType }: InvoicePayment, chosen: ChosenTypes): number =>
  chosen[rowId] ?? paymentType;

export const hasPaymentChanges = (payments: readonly InvoicePayment[], chosen: ChosenTypes): boolean =>
  payments.some((payment) => chosenType(payment, chosen) !== payment.paymentType);

/** As the bill has them by now. Should it number them in another way than the list did, nobody can tell which is which. */
export const presentPayments = (
  listed: readonly InvoicePayment[],
  onBill: readonly InvoicePayment[],
): readonly InvoicePayment[] =>
  listed.every(({ rowId }) => onBill.some((payment) => payment.rowId === rowId)) ? onBill : listed;

export const buildPaymentChangeRequest = (payments: readonly InvoicePayment[], chosen: ChosenTypes): PaymentChange => ({
  payments: payments.map((payment) => ({ rowId: payment.rowId, paymentType: chosenType(payment, chosen) })),
});

export const mergeChangedPayments = (
  payments: readonly InvoicePayment[],
  answered: readonly InvoicePayment[],
): InvoicePayment[] =>
  payments.map((payment) => {
    const changed = answered.find(({ rowId }) => rowId === payment.rowId);
    if (!changed || changed.paymentType === payment.paymentType) return payment;
    const { paymentType, paymentTypeDto, cashIn = 0, cashOut = 0 } = changed;
    return { ...payment, paymentType, paymentTypeDto, cashIn, cashOut };
  });
