import type { GiftoAttempt } from './types';

/** A card is about to be charged: from here on it may have been, until more is known. */
export const setGiftoAttemptUnconfirmed = (invoiceNo: number, attempt: GiftoAttempt) =>
  ({ type: 'Gifto/ATTEMPT_UNCONFIRMED', invoiceNo, attempt }) as const;

/** The card wasn't charged, or the payment gets onto its bill in the same breath. */
export const setGiftoAttemptResolved = (invoiceNo: number) => ({ type: 'Gifto/ATTEMPT_RESOLVED', invoiceNo }) as const;
