/*
 * Switches between two steps on one piece of state: while the sum is 0 the amount is asked for,
 * and above 0 the QR view takes its place until its close sets 0 again.
 */
import { useState } from 'react';
import { store } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { PaymentAmountView } from '@/features/payment/entry/PaymentAmountView';
import type { BookPayment } from '@/features/payment/entry/useAmountPayment';
import { EveryPayQrPaymentView } from './EveryPayQrPaymentView';

/** Asks for the sum, then shows the guest where to pay it. */
export function EveryPayView({ paymentTypeId }: { paymentTypeId: number }) {
  const [sum, setSum] = useState(0);
  // Passed in as the booking step, but books nothing: it only checks the sum and keeps it. Null is
  // returned in every case, since the money comes later.
  const show: BookPayment = async ({ amounts: { currentPayment, toPayBack } }) => {
    if (!store.getState().offline.online) showToaster('labels.everyPay.canNotStartOffline', { type: 'error' });
    else if (currentPayment <= 0 || toPayBack > 0) showToaster('labels.transaction.invalidSum', { type: 'error' });
    else setSum(currentPayment);
    return null;
  };
  if (sum > 0) return <EveryPayQrPaymentView paymentSum={sum} close={() => setSum(0)} />;
  return <PaymentAmountView paymentTypeId={paymentTypeId} book={show} />;
}
