import { useEffect, useState } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { isInSync, submitWhatIsLeft } from '../operations/sync';

const SLOW = 15_000;
const LEAST_PAUSE = 5000;

export interface InvoiceSync {
  invoiceSynced: boolean;
  /** The back office takes its time: the cashier may try again. */
  syncSlow: boolean;
  requestInvoiceSync: () => void;
}

/**
 * For payments that the back office takes by its own copy of the bill: brings that up to date first. `givesBack` is for
 * those that can also return what a bill below 0 owes the guest.
 */
export function useInvoiceSyncBeforePayment(invoice: Invoice, givesBack = false): InvoiceSync {
  const dispatch = useDispatch();
  const { invoiceNo, closed } = invoice;
  const [waitingSince, setWaitingSince] = useState(0);
  const [syncSlow, setSlow] = useState(false);
  const invoiceSynced = isInSync(invoice);
  const sum = getToPaySum(invoice);
  const isWanted = !invoiceSynced && !closed && !!invoiceNo && (givesBack ? sum !== 0 : sum > 0);

  useEffect(() => {
    if (!isWanted) return;
    dispatch(submitWhatIsLeft(invoiceNo));
    const timer = setInterval(() => dispatch(submitWhatIsLeft(invoiceNo)), LEAST_PAUSE);
    return () => clearInterval(timer);
  }, [dispatch, isWanted, invoiceNo]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request by hand begins the wait anew
  useEffect(() => {
    setSlow(false);
    if (invoiceSynced) return;
    const timer = setTimeout(() => setSlow(true), SLOW);
    return () => clearTimeout(timer);
  }, [invoiceSynced, waitingSince]);

  const requestInvoiceSync = () => {
    setWaitingSince(Date.now());
    dispatch(submitWhatIsLeft(invoiceNo));
  };
  return { invoiceSynced, syncSlow, requestInvoiceSync };
}
