import { useRef, useState } from 'react';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { roundMoney } from '@/core/utils/numbers';
import type { InvoicePayment } from '@/features/invoice/types';
import { reverseClosedGiftoPayments } from '../operations/reversals';
import type { GiftoCreditResult } from '../rules/creditResults';
import { isUnknownGiftoCreditReversal, mergeGiftoCreditRetry } from '../rules/creditResults';
import { isPositiveGiftoPayment } from '../rules/payments';
import { isGiftoEnabled, selectGiftoPaymentTypeId } from '../selectors';

export type ReversalStep = 'closed' | 'ask' | 'reversing' | 'result' | 'retrying' | 'confirmSkip';

const noPayments: readonly InvoicePayment[] = [];

async function returnAll(invoiceNo: number, payments: readonly InvoicePayment[]): Promise<GiftoCreditResult[]> {
  try {
    return await store.dispatch(reverseClosedGiftoPayments(invoiceNo, payments));
  } catch (error) {
    void addPosErrorLog(`Gifto credit invoice ${invoiceNo}: reversal failed unexpectedly: ${messageOf(error)}`);
    return payments.map((payment) => ({ payment, ok: false, uncertain: true }));
  }
}

function logSkipped(invoiceNo: number, results: readonly GiftoCreditResult[]): void {
  const left = results.filter(isUnknownGiftoCreditReversal).map(({ payment, reason }) => {
    const { rowId, terminalTransactionId, paymentSum } = payment;
    return `row ${rowId} payment ${terminalTransactionId} sum ${paymentSum} ${reason?.errorCode ?? 'unexpected'}`;
  });
  const what = `Gifto credit invoice ${invoiceNo}: continued without returning to the card, outcome unknown`;
  void addPosErrorLog(`${what}: ${left.join(', ')}`);
}

/** Before a closed bill is credited: whether what gift cards have paid of it goes back to them, and how that went. */
export function useGiftoCreditReversal(invoiceNo: number, payments: readonly InvoicePayment[] = noPayments) {
  const typeId = useSelector(selectGiftoPaymentTypeId);
  const isEnabled = useSelector(isGiftoEnabled);
  const [step, go] = useState<ReversalStep>('closed');
  const [asked, setAsked] = useState(noPayments);
  const [results, setResults] = useState<readonly GiftoCreditResult[]>([]);
  const isBusy = useRef(false);
  const answer = useRef<() => void>(() => {});
  const giftoPayments = payments.filter((payment) => isPositiveGiftoPayment(payment, typeId));
  const hasGiftoPayments = giftoPayments.length > 0;

  const close = (): void => {
    if (isBusy.current) return;
    go('closed');
    answer.current();
  };
  const run = async (batch: readonly InvoicePayment[], isRetry: boolean): Promise<void> => {
    if (isBusy.current) return;
    isBusy.current = true;
    go(isRetry ? 'retrying' : 'reversing');
    const returned = await returnAll(invoiceNo, batch);
    isBusy.current = false;
    setResults((earlier) => (isRetry ? mergeGiftoCreditRetry(earlier, returned) : returned));
    go('result');
  };
  return {
    hasGiftoPayments,
    canReturnToCard: hasGiftoPayments && isEnabled,
    /** Resolves when the cashier has dealt with it, whatever came of it. */
    async askReturnToCard(): Promise<void> {
      const known = store.getState().gifto.returned[invoiceNo] ?? [];
      const ids = new Set(known.map(({ terminalTransactionId }) => terminalTransactionId));
      const left = giftoPayments.filter(({ terminalTransactionId }) => !ids.has(terminalTransactionId));
      if (left.length === 0) return;
      setAsked(left);
      setResults([]);
      go('ask');
      await new Promise<void>((resolve) => {
        answer.current = resolve;
      });
    },
    modalProps: {
      step,
      amount: roundMoney(asked.reduce((sum, { paymentSum }) => sum + paymentSum, 0)),
      results,
      onYes: () => run(asked, false),
      onNo: close,
      onDone: close,
      onRetry: () =>
        run(
          results.filter(isUnknownGiftoCreditReversal).map(({ payment }) => payment),
          true,
        ),
      onSkip: () => !isBusy.current && go('confirmSkip'),
      onSkipBack: () => go('result'),
      onSkipConfirm(): void {
        logSkipped(invoiceNo, results);
        close();
      },
    },
  };
}

export type GiftoCreditReversal = ReturnType<typeof useGiftoCreditReversal>;
