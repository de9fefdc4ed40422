import { PaymentTypeId } from '@/core/constants/enums';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { groupBy } from '@/core/utils/lists';
import { precisionRound, roundMoney } from '@/core/utils/numbers';
import type { ShiftPayment, ShiftRecord } from '../types';

type Taken = Partial<Pick<ShiftRecord, 'shiftPayments' | 'inputCash' | 'outputCash' | 'loadingWithCash'>>;

const total = (payments: readonly ShiftPayment[]): number =>
  precisionRound(
    payments.reduce((sum, { saleAmount }) => sum + saleAmount, 0),
    DECIMALS_TO_ROUND,
  );

/** What must be in the drawer. */
export function expectedCash({
  shiftPayments = [],
  inputCash = 0,
  outputCash = 0,
  loadingWithCash = 0,
}: Taken): number {
  const sales = total(shiftPayments.filter(({ paymentTypeId }) => paymentTypeId === PaymentTypeId.cash));
  return roundMoney(sales + inputCash + loadingWithCash - outputCash);
}

export interface PaymentGroup {
  /** Nothing for money of which nobody said how it came. */
  paymentTypeId: number | null;
  sum: number;
}

/** Cards count as one, whether a terminal of ours took them or not. */
const groupOf = ({ paymentTypeId }: ShiftPayment): number =>
  (paymentTypeId === PaymentTypeId.fakeEmv ? PaymentTypeId.emv : paymentTypeId) || Number.POSITIVE_INFINITY;

export const paymentGroups = ({ shiftPayments = [] }: Taken): PaymentGroup[] =>
  [...groupBy(shiftPayments, groupOf)]
    .toSorted(([a], [b]) => (a < b ? -1 : 1))
    .map(([id, payments]) => ({ paymentTypeId: Number.isFinite(id) ? id : null, sum: roundMoney(total(payments)) }));
