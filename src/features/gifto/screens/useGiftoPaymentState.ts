/*
 * Keeps the card form and drives the two requests of a gift card payment: reading the balance,
 * then charging the card. A balance must be held before a charge can be confirmed, and the same
 * number and CVV serve both requests. An unconfirmed attempt from the store overrides the typed
 * sum, so that a retry asks for the same amount. Failures become texts in the form, and a
 * successful charge empties it.
 */
import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { numberToFixed } from '@/core/utils/numbers';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { useInvoiceSyncBeforePayment } from '@/features/payment/entry/useInvoiceSyncBeforePayment';
import { checkGiftoBalance } from '../api';
import { chargeCard, releaseUnconfirmedAttempt } from '../operations/chargeCard';
import { amountOf, getMaxGiftoAmount, isValidGiftoAmount } from '../rules/amounts';
import { digitsOf, extractGiftoPan, GIFTO_CVV_LENGTH, GIFTO_PAN_LENGTH, isValidGiftoPan } from '../rules/cardNumber';
import { getGiftoError, giftoErrorText } from '../rules/errors';
import { selectUnconfirmedGiftoAttempt } from '../selectors';
import type { GiftoBalance } from '../types';

interface CardForm {
  pan: string;
  cvv: string;
  /** Of the card whose balance was read last. */
  balance: GiftoBalance | null;
  /**
   * Kept as typed, so that an unfinished entry such as "12," isn't rewritten; it is parsed on each
   * render.
   */
  amount: string;
  /** Ready to be shown. */
  error: string;
}

const empty: CardForm = { pan: '', cvv: '', balance: null, amount: '', error: '' };

/** A gift card on its way to paying the bill: typed or scanned, its balance read, then charged. */
export function useGiftoPaymentState() {
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const { invoiceNo } = invoice;
  const attempt = useSelector((state) => selectUnconfirmedGiftoAttempt(state, invoiceNo));
  const isOnline = useSelector((state) => state.offline.online);
  const sync = useInvoiceSyncBeforePayment(invoice);
  const { run, isRunning } = useRunGuard();
  const [form, setForm] = useState(empty);
  // Merges into the latest form, not the one of the render in which a request began, so fields
  // changed meanwhile survive.
  const change = (fields: Partial<CardForm>) => setForm((held) => ({ ...held, ...fields }));

  const { pan, cvv, balance } = form;
  const toPay = getToPaySum(invoice);
  const maxAmount = balance ? getMaxGiftoAmount(toPay, balance.balance) : 0;
  // Without an attempt, "12,5" gives 12.5 and unreadable text gives 0, which the check below
  // refuses.
  const amount = attempt?.amount ?? amountOf(form.amount);
  // An attempt isn't measured against the balance, as its charge may have gone through: after 30
  // taken from 50 the card shows 20, and the retry of 30 would be refused.
  const isAmountValid = attempt ? amount > 0 : !!balance && isValidGiftoAmount(amount, toPay, balance.balance);
  const hasCvv = cvv.length === GIFTO_CVV_LENGTH;

  const readBalance = async (): Promise<void> => {
    change({ error: '' });
    try {
      const read = await checkGiftoBalance({ pan, cvv });
      // Proposes the most that the card can pay, or the attempt's own sum.
      change({ balance: read, amount: numberToFixed(attempt?.amount ?? getMaxGiftoAmount(toPay, read.balance)) });
    } catch (error) {
      // The number stays and the CVV goes, so the balance can't be asked for again until the code
      // is typed anew.
      change({ cvv: '', error: giftoErrorText(getGiftoError(error), false) });
    }
  };
  const charge = async (): Promise<void> => {
    change({ error: '' });
    // A failure comes back as a value; nothing returned means that the charge succeeded.
    const failure = await dispatch(chargeCard(invoiceNo, { pan, cvv }, amount));
    if (!failure) {
      setForm(empty);
      return;
    }
    // Passing true makes an unanswered charge read as an unknown result, not as an unavailable
    // service. Only an invalid card drops the balance; after other failures the card stays ready
    // for a retry.
    const error = giftoErrorText(failure, true);
    if (failure.errorCode === 'INVOICE_NOT_SYNCED') sync.requestInvoiceSync();
    // The CVV is typed anew, or the number put right.
    if (failure.errorCode === 'GIFTO_INVALID_CARD') setForm({ ...empty, pan, error });
    else change({ error });
  };
  return {
    ...form,
    ...{ attempt, sync, maxAmount, isRunning },
    typePan: (text: string) => change({ pan: digitsOf(text, GIFTO_PAN_LENGTH) }),
    typeCvv: (text: string) => change({ cvv: digitsOf(text, GIFTO_CVV_LENGTH) }),
    /** From a scanner, a reader or a camera; the guest may hold out another card than the one that was looked at. */
    read(text: string): void {
      // A scan during a request would swap the card under it. Otherwise a new number clears CVV,
      // balance and sum, while the card already looked at leaves them as they are.
      if (isRunning) return;
      const scanned = extractGiftoPan(text);
      if (!scanned) showToaster('labels.gifto.notGiftoCard', { type: 'error' });
      else if (!balance || scanned !== pan) setForm({ ...empty, pan: scanned });
    },
    typeAmount: (text: string) => change({ amount: text }),
    canCheckBalance: isValidGiftoPan(pan) && hasCvv && !isRunning,
    checkBalance: () => run(readBalance),
    canConfirm: !!balance && !balance.isExpired && isOnline && sync.invoiceSynced && hasCvv && isAmountValid,
    confirm: () => run(charge),
    changeCard: () => !isRunning && setForm(empty),
    payAnotherWay(): void {
      dispatch(releaseUnconfirmedAttempt(invoiceNo));
      // The balance stays, so once no attempt is left the sum comes from the typed text again.
      change({ error: '' });
    },
  };
}

export type GiftoPayment = ReturnType<typeof useGiftoPaymentState>;
