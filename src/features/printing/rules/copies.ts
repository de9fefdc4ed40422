import type { RootState } from '@/core/store/state';
import { posConfigEntry } from '@/features/config/selectors';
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
    return (copies && posConfigEntry(state, copies).intValue) ?? [];
  });
  return counts.length > 0 ? Math.max(...counts) : 1;
}

/** Copies of what the cash desk prints of itself. */
export const getNumberOfCashActionReceiptsToPrint = (state: RootState): number =>
  posConfigEntry(state, 'CASHINOUTCHECKS').intValue ?? 1;
