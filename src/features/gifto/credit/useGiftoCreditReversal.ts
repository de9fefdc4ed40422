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
  const isStillDue = useRef<() => Promise<boolean>>(async () => true);
  const answer = useRef<(goesOn: boolean | Promise<boolean>) => void>(() => {});
  const giftoPayments = payments.filter((payment) => isPositiveGiftoPayment(payment, typeId));
  const hasGiftoPayments = giftoPayments.length > 0;

  const close = (): void => {
    if (isBusy.current) return;
    go('closed');
    // What has gone back needs its credit invoice.
    const hasGoneBack = (store.getState().gifto.returned[invoiceNo] ?? []).length > 0;
    answer.current(hasGoneBack || isStillDue.current());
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
  const returnAsked = async (): Promise<void> => {
    if (isBusy.current) return;
    isBusy.current = true;
    go('reversing');
    const check = isStillDue.current();
    const isDue = await check.catch(() => false);
    isBusy.current = false;
    if (isDue) return run(asked, false);
    go('closed');
    answer.current(check);
  };
  return {
    hasGiftoPayments,
    canReturnToCard: hasGiftoPayments && isEnabled,
    /**
     * Resolves when the cashier has dealt with it. While they think, another till may give the same goods back: `isDue` looks
     * before money moves. False when nothing is left to give back.
     */
    async askReturnToCard(isDue: () => Promise<boolean>): Promise<boolean> {
      const known = store.getState().gifto.returned[invoiceNo] ?? [];
      const ids = new Set(known.map(({ terminalTransactionId }) => terminalTransactionId));
      const left = giftoPayments.filter(({ terminalTransactionId }) => !ids.has(terminalTransactionId));
      if (left.length === 0) return true;
      isStillDue.current = isDue;
      setAsked(left);
      setResults([]);
      go('ask');
      return new Promise<boolean>((resolve) => {
        answer.current = resolve;
      });
    },
    modalProps: {
      step,
      amount: roundMoney(asked.reduce((sum, { paymentSum }) => sum + paymentSum, 0)),
      results,
      onYes: returnAsked,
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
