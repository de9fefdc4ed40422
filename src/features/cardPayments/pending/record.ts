import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { keyValueStore } from '@/core/platform/keyValueStore';
import { perStore, store } from '@/core/store/holder';
import { renumberedPayment } from '@/features/invoice/rules/newNumbers';
import type { NewNumbers } from '@/features/invoice/stateTypes';
import type { InvoicePayment } from '@/features/invoice/types';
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

/** Payments that were given up, of which the terminal may still say that it has moved the money. */
const givenUp = perStore(() => new Set<PendingRecord>());

/** Until the work has settled such a payment is booked on its bill, whatever number that has by then. */
export async function followingBill(pending: PendingRecord, work: Promise<void>): Promise<void> {
  givenUp().add(pending);
  await work.finally(() => givenUp().delete(pending));
}

function underNewNumber(record: PendingRecord, numbers: NewNumbers): PendingRecord {
  const { invoiceNo, reversal } = record;
  if (invoiceNo !== numbers.invoiceNo) return record;
  const follow = <P extends InvoicePayment | null>(payment: P) =>
    payment?.invoiceNo === invoiceNo ? renumberedPayment(payment, numbers) : payment;
  return {
    ...record,
    invoiceNo: numbers.newInvoiceNo,
    orderedAs: record.orderedAs ?? invoiceNo,
    ...(reversal && {
      reversal: { ...reversal, payment: follow(reversal.payment), tipPayment: follow(reversal.tipPayment) },
    }),
  };
}

/** Its bill goes on under another number. */
export async function followNewNumber(numbers: NewNumbers): Promise<void> {
  for (const record of givenUp()) Object.assign(record, underNewNumber(record, numbers));
  const pending = await loadPendingPayment();
  const followed = pending && underNewNumber(pending, numbers);
  if (followed && followed !== pending) await savePendingPayment(followed).catch(() => {});
}
