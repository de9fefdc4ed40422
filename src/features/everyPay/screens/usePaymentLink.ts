import { useEffect, useRef, useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { setCurrentEveryPayQr } from '@/features/billing/operations/changeInvoice';
import type { Invoice } from '@/features/invoice/types';
import { useInvoiceSyncBeforePayment } from '@/features/payment/entry/useInvoiceSyncBeforePayment';
import { initiateEveryPayOneOffPayment } from '../operations/everyPay';

export interface PaymentLink {
  link: string;
  isGenerating: boolean;
  /** The back office is still to hear of the bill as it stands. */
  isWaiting: boolean;
  generate: () => Promise<void>;
}

/** The page on which the guest pays that sum. There is one at a time: each could be paid. */
export function usePaymentLink(invoice: Invoice, sum: number): PaymentLink {
  const dispatch = useDispatch();
  const { invoiceSynced } = useInvoiceSyncBeforePayment(invoice);
  const { run, isRunning } = useRunGuard();
  const [link, setLink] = useState('');
  const view = useRef({ isShown: false, link: '' });
  const { invoiceNo } = invoice;

  const make = async (): Promise<void> => {
    if (view.current.link) return;
    try {
      const answer = await initiateEveryPayOneOffPayment(invoiceNo, sum);
      if (!answer?.paymentLink) throw new Error('The back office gave no link');
      if (!view.current.isShown) return;
      view.current.link = answer.paymentLink;
      setLink(answer.paymentLink);
      dispatch(setCurrentEveryPayQr(answer.paymentLink));
    } catch (error) {
      void addPosErrorLog(`No payment link for invoice ${invoiceNo}: ${error}`);
      showToaster('labels.everyPay.failedToGeneratePaymentQr', { type: 'error' });
    }
  };
  const generate = async (): Promise<void> => {
    await run(make);
  };

  useEffect(() => {
    view.current.isShown = true;
    return () => {
      view.current.isShown = false;
      dispatch(setCurrentEveryPayQr(null));
    };
  }, [dispatch]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each time that the back office has the bill
  useEffect(() => {
    if (invoiceSynced) void generate();
  }, [invoiceSynced]);

  return { link, isGenerating: isRunning, isWaiting: !invoiceSynced, generate };
}
