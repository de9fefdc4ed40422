import { roundMoney } from '@/core/utils/numbers';
import { isTip } from '@/features/invoice/rules/payments';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { ShiftRecord } from '@/features/shifts/types';

function isUndone({ paymentType, fromWeb }: InvoicePayment): boolean {
  const { staysInShift, isPriceCut } = paymentFacts(paymentType);
  return !fromWeb && !staysInShift && !isPriceCut;
}

/**
 * What a shift loses with a voided bill: only what its payments had added. Bank cards are given back by themselves, points
 * were no turnover, and web payments are booked when their bill ends, which this one never did.
 */
export function voidedShift(
  { shiftNo }: Pick<ShiftRecord, 'shiftNo'>,
  { payments, invoiceSum }: Pick<Invoice, 'payments' | 'invoiceSum'>,
): Partial<ShiftRecord> {
  const undone = payments.filter(isUndone);
  const sale = undone.reduce((sum, payment) => sum + (isTip(payment) ? 0 : payment.paymentSum), 0);
  return {
    sale: roundMoney(-sale),
    shiftPayments: undone.map(({ paymentType, paymentSum }) => ({
      shiftNo,
      paymentTypeId: paymentType,
      saleAmount: -paymentSum,
    })),
    voidInvCount: 1,
    voidInvSum: invoiceSum,
  };
}
