import { roundMoney } from '@/core/utils/numbers';
import { getInvoicePaidAmount, getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import type { PaymentAmounts } from '../types';

/** What is left of the bill, or goes back to the guest, when this sum is handed over. `cashStep` is given for cash only. */
export function amountsOf(
  invoice: Pick<Invoice, 'invoiceSum' | 'payments'>,
  currentPayment: number,
  cashStep?: number,
): PaymentAmounts {
  const rest = roundMoney(getToPaySum(invoice, cashStep) - currentPayment);
  return {
    paid: getInvoicePaidAmount(invoice.payments),
    currentPayment,
    toPay: Math.max(rest, 0),
    toPayBack: Math.max(-rest, 0),
  };
}

/** Only cash gives change: of a voucher that is worth more, the bill takes what is left to pay. */
export const sumTaken = (
  invoice: Pick<Invoice, 'invoiceSum' | 'payments'>,
  entered: number,
  isCash: boolean,
): number => (isCash ? entered : Math.min(entered, getToPaySum(invoice)));
