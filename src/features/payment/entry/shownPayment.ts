import { useEffect } from 'react';
import { perStore } from '@/core/store/holder';
import type { PaymentPage } from './paymentPage';

interface ShownPayment extends PaymentPage {
  /** Fires when nobody looks at it any more. */
  gone: AbortSignal;
}

const place = perStore((): { shown: readonly ShownPayment[] } => ({ shown: [] }));

/**
 * Who deals with a payment of that bill, while the bill is on the screen: the payment that is open over it, else its page.
 * For money that comes by itself, or that was asked for from there and comes when the payment may have gone.
 */
export const shownPayment = (invoiceNo: number): ShownPayment | undefined =>
  place().shown.findLast((shown) => shown.invoiceNo === invoiceNo);

/** Gives the function that takes it away. */
export function showPayment(page: PaymentPage): () => void {
  const leaving = new AbortController();
  const here = place();
  const shown = { ...page, gone: leaving.signal };
  here.shown = [...here.shown, shown];
  return () => {
    here.shown = here.shown.filter((each) => each !== shown);
    leaving.abort();
  };
}

export const useShownPayment = (page: PaymentPage): void => useEffect(() => showPayment(page), [page]);
