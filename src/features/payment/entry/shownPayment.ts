import { useEffect } from 'react';
import { perStore } from '@/core/store/holder';
import type { PaymentPage } from './paymentPage';

interface ShownPayment extends PaymentPage {
  /** Fires when nobody looks at it any more. */
  gone: AbortSignal;
}

const place = perStore((): { shown: ShownPayment | null } => ({ shown: null }));

/**
 * The payment of that bill, while it is on the screen. For money that was asked for from there, and comes when the page may
 * have gone.
 */
export const shownPayment = (invoiceNo: number): ShownPayment | null => {
  const { shown } = place();
  return shown?.invoiceNo === invoiceNo ? shown : null;
};

/** Gives the function that takes it away. */
export function showPayment(page: PaymentPage): () => void {
  const leaving = new AbortController();
  const here = place();
  const shown = { ...page, gone: leaving.signal };
  here.shown = shown;
  return () => {
    if (here.shown === shown) here.shown = null;
    leaving.abort();
  };
}

export const useShownPayment = (page: PaymentPage): void => useEffect(() => showPayment(page), [page]);
