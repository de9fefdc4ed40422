import type { InvoicePayment } from '@/features/invoice/types';
import type { GiftoError } from './errors';
import { isGiftoReversalRefused } from './errors';

/** What became of returning one payment of a closed bill. */
export interface GiftoCreditResult {
  payment: InvoicePayment;
  ok: boolean;
  reason?: GiftoError;
  /** An earlier try may have returned the money, though this one failed. */
  uncertain?: boolean;
}

/** Nobody knows whether the money is back on the card. */
export const isUnknownGiftoCreditReversal = ({ payment, ok, reason, uncertain }: GiftoCreditResult): boolean =>
  !ok && (!!uncertain || (!!payment.terminalTransactionId && !isGiftoReversalRefused(reason?.errorCode ?? '')));

/** Once money may have gone back, only a success or Gifto's own no says more. */
export function mergeGiftoCreditRetry(
  earlier: readonly GiftoCreditResult[],
  retried: readonly GiftoCreditResult[],
): GiftoCreditResult[] {
  const byRow = new Map(retried.map((result) => [result.payment.rowId, result]));
  return earlier.map((before) => {
    const result = byRow.get(before.payment.rowId);
    if (!result) return before;
    const isSettled = result.ok || result.reason?.errorCode === 'GIFTO_REJECTED';
    return { ...result, uncertain: isUnknownGiftoCreditReversal(before) && !isSettled };
  });
}
