import type { RootState } from '@/core/store/state';
import { numberToFixed, roundMoney } from '@/core/utils/numbers';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { PaymentType } from '@/features/paymentTypes/types';
import { printed } from '@/features/printing/operations/slip';
import { expectedCash, paymentGroups } from '@/features/shifts/rules/figures';
import type { ShiftRecord } from '@/features/shifts/types';
import type { translate } from '@/translations/translate';

export const selectPaymentTypes = (state: RootState): readonly PaymentType[] => state.payment.root.paymentTypes;

export interface PaymentLine {
  key: number | null;
  title: string;
  sum: string;
}

/** What a shift took by each way of paying, in the language of `translateTitle`. */
export function paymentLines(
  paymentTypes: readonly PaymentType[],
  shift: Partial<ShiftRecord>,
  translateTitle: typeof translate = printed,
): PaymentLine[] {
  return paymentGroups(shift).map(({ paymentTypeId, sum }) => {
    const key = paymentTypeId === null ? undefined : paymentFacts(paymentTypeId).title;
    const own = paymentTypes.find((type) => type.paymentTypeId === paymentTypeId)?.description;
    const title = key ? translateTitle(key) : own || 'UNKNOWN PAYMENT TYPE';
    return { key: paymentTypeId, title, sum: numberToFixed(sum) };
  });
}

/** The figures that the papers of a shift have in common. */
export const printedFigures = (state: RootState, shift: ShiftRecord) => ({
  shift,
  paymentsForPrinter: paymentLines(selectPaymentTypes(state), shift).map(({ title, sum }) => ({
    '{action}': title,
    '{amount}': sum,
  })),
  inputCash: roundMoney(shift.inputCash),
  outputShiftCash: roundMoney(shift.outputCash),
  sale: shift.sale,
  voidInvCount: shift.voidInvCount ?? 0,
  voidInvSum: shift.voidInvSum ?? 0,
});

/** What was counted, against what had to be there. */
export const cashDifference = (shift: Partial<ShiftRecord>): number =>
  roundMoney((shift.userCash ?? 0) - expectedCash(shift));
