import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { numberToFixed, precisionRound } from '@/core/utils/numbers';
import type { Payable } from '@/features/invoice/rules/payments';
import { getCashPaymentSum, getToPaySum } from '@/features/invoice/rules/payments';

export interface Share {
  dividend: number;
  divisor: number;
}

/**
 * What one of so many pays of the whole bill, and never more than is left. `cashStep` is given for cash only: a third that
 * can't be paid in coins would be missing in the drawer.
 */
export function partOf(invoice: Payable, { dividend, divisor }: Share, cashStep?: number): string {
  const { invoiceSum } = invoice;
  const exact = (invoiceSum * dividend) / divisor;
  const part =
    cashStep === undefined ? precisionRound(exact, DECIMALS_TO_ROUND) : getCashPaymentSum(exact, cashStep, invoiceSum);
  const rest = getToPaySum(invoice, cashStep);
  const sum = invoiceSum < 0 ? Math.min(Math.max(part, rest), 0) : Math.max(Math.min(part, rest), 0);
  return numberToFixed(sum);
}
