import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { keyValueStore } from '@/core/platform/keyValueStore';
import { store } from '@/core/store/holder';
import type { NewNumbers } from '@/features/invoice/stateTypes';
import { withCardMasked } from '../cardNumber';
import type { PendingRecord } from '../types';

/** The name says what it was made for; it now serves all terminals, and those of earlier versions are found again. */
export const ADYEN_PENDING_PAYMENT_KEY = '@VornexPOS:adyenPendingPayment';

const tell = (hasPending: boolean) => store.dispatch({ type: 'CardPayments/PENDING', hasPending });

const complain = (what: string, error: unknown): void => {
  console.error(`AdyenPendingPaymentStore::${what} failed`, error);
  void addPosErrorLog(`The record of a card payment: ${what} failed: ${messageOf(error)}`);
};

/** There is at most one: whoever writes it has settled the one before. Rejects when the disk fails. */
export async function savePendingPayment(record: PendingRecord): Promise<void> {
  tell(true);
  try {
    await keyValueStore.set(ADYEN_PENDING_PAYMENT_KEY, JSON.stringify(record, withCardMasked));
  } catch (error) {
    complain('savePendingPayment', error);
    throw error;
  }
}

export async function loadPendingPayment(): Promise<PendingRecord | null> {
  try {
    const text = await keyValueStore.get(ADYEN_PENDING_PAYMENT_KEY);
    const record = text ? (JSON.parse(text, withCardMasked) as PendingRecord | null) : null;
    tell(record !== null);
    return record;
  } catch (error) {
    complain('loadPendingPayment', error);
    return null;
  }
}

/** Another payment may have its record there by now: that stays. */
export async function clearPendingPayment(pending: PendingRecord): Promise<void> {
  const held = await loadPendingPayment();
  if (held?.startTime !== pending.startTime) return;
  try {
    await keyValueStore.remove(ADYEN_PENDING_PAYMENT_KEY);
    tell(false);
  } catch (error) {
    complain('clearPendingPayment', error);
  }
}

/** With the login goes all that was its company's. */
export async function forgetPendingPayment(): Promise<void> {
  const pending = await loadPendingPayment();
  if (pending) await clearPendingPayment(pending);
}

/** Its bill goes on under another number. */
export async function followNewNumber({ invoiceNo, newInvoiceNo }: NewNumbers): Promise<void> {
  const pending = await loadPendingPayment();
  if (pending?.invoiceNo !== invoiceNo) return;
  const { reversal } = pending;
  const isOfBill = reversal?.payment.invoiceNo === invoiceNo;
  const moved = isOfBill && { ...reversal, payment: { ...reversal.payment, invoiceNo: newInvoiceNo } };
  const renumbered = { ...pending, invoiceNo: newInvoiceNo, ...(moved ? { reversal: moved } : {}) };
  await savePendingPayment(renumbered).catch(() => {});
}
