import { showToaster } from '@/core/toaster/toaster';
import { sumWithCurrencyString } from '@/core/utils/money';
import { numberToFixed } from '@/core/utils/numbers';
import type { MovedMoney } from '@/features/terminals/cardTerminal';
import { translate } from '@/translations/translate';
import type { PendingRecord } from '../types';

/** A top-up has no invoice: its number is one that only the terminal got for it. */
const values = ({ invoiceNo, saleAmount, currency }: PendingRecord) => ({
  invoiceNo,
  amount: numberToFixed(saleAmount),
  currency,
});

/** Stays until somebody has read it: it is about money that only this message names. */
const forGood = { type: 'error', duration: 0 } as const;

export function unresolvedText(pending: PendingRecord): string {
  if (pending.reversal) return translate('labels.terminalPayment.unresolvedReversal', values(pending));
  const key = pending.isTopUp ? 'topUpUnresolved' : 'unresolvedMessage';
  return translate(`labels.hardware.adyenPendingPayment.${key}`, values(pending));
}

export const tellUnresolved = (pending: PendingRecord): void => {
  const title = pending.reversal ? 'confirmReversalTitle' : 'confirmPaymentTitle';
  showToaster(`labels.terminalPayment.${title}`, { ...forGood, subMessage: unresolvedText(pending) });
};

/** Nobody will ask any more, or there is no bill left for the money. */
export const tellEscalated = (pending: PendingRecord): void => {
  const key = pending.isTopUp ? 'topUpEscalated' : 'escalatedMessage';
  const subMessage = translate(`labels.hardware.adyenPendingPayment.${key}`, values(pending));
  showToaster('labels.hardware.adyenPendingPayment.escalatedTitle', { type: 'error', untilRead: true, subMessage });
};

/** After a power cut the till may begin with a new bill, and the guest who has paid is still at the counter. */
export const tellRecovered = ({ isTopUp, reversal, invoiceNo, saleAmount, currency }: PendingRecord): void => {
  const key = `labels.hardware.adyenPendingPayment.${isTopUp ? 'topUpRecovered' : 'paymentRecovered'}` as const;
  const sum = sumWithCurrencyString(numberToFixed(saleAmount), currency);
  const subMessage = isTopUp ? sum : `#${invoiceNo}: ${sum}`;
  const title = reversal ? 'labels.terminalPayment.reverseRequestSuccess' : key;
  showToaster(title, { type: 'success', untilRead: true, subMessage });
};

/** The card was charged, and the till couldn't write it down; it will, before the next card is charged. */
export const tellNotBooked = (pending: PendingRecord, money: MovedMoney): void => {
  const number = money.stan || money.terminalTransactionId || '-';
  const i18nOptions = { ...values(pending), number };
  const key = pending.isTopUp ? 'topUpNotRecorded' : 'chargedNotRecorded';
  showToaster(`labels.terminalPayment.${key}`, { ...forGood, i18nOptions });
};
