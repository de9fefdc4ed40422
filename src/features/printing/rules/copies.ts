import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { Invoice } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';

/** The way of paying that wants the most copies decides; 0 is an answer too. */
export function getNumberOfReceiptsToPrint(
  state: RootState,
  { payments }: Pick<Invoice, 'payments'>,
  isTempBill = false,
): number {
  if (isTempBill) return 1;
  const counts = payments.flatMap(({ paymentType }) => {
    const { copies } = paymentFacts(paymentType);
    return (copies && setting(state, copies)) ?? [];
  });
  return counts.length > 0 ? Math.max(...counts) : 1;
}

/** Copies of what the cash desk prints of itself. */
export const getNumberOfCashActionReceiptsToPrint = (state: RootState): number => setting(state, 'cashInOutChecks');
