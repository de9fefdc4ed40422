/*
 * Turns the payments of a bill into sets of keywords, one list for each payment block of a layout.
 * paidBy picks the payments that belong to a block and maps each to its values; with none of that
 * kind the list is empty and the block prints nothing. Texts from records pass through
 * printableText on the way, directly or by orDash.
 */
import dayjs from 'dayjs';
import { DATE_FORMAT } from '@/core/constants/formats';
import { numberToFixed } from '@/core/utils/numbers';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { ReceiptBlock } from '@/features/paymentTypes/types';
import type { KeywordMap, Keywords, PrintedPayment } from './keywords';
import { printableText } from './tokens';

export const orDash = (value: unknown): string => (value ? printableText(value) : '-');
/**
 * Only a missing sum leaves its place empty; zero is a sum and gets printed.
 */
const money = (sum: number | null | undefined): string => (sum === null || sum === undefined ? '' : numberToFixed(sum));
const sumOf = ({ paymentSum }: PrintedPayment): Keywords => ({ '{paymentSUM}': numberToFixed(paymentSum) });

/**
 * A payment's own receiptBlock wins over that of its type, but a price cut is left out whatever
 * block it names.
 */
const paidBy = (
  { payments = [] }: KeywordMap,
  block: ReceiptBlock,
  keywordsOf: (payment: PrintedPayment) => Keywords = sumOf,
): Keywords[] =>
  payments
    .filter(({ paymentType, receiptBlock }) => {
      const facts = paymentFacts(paymentType);
      // What has lowered the prices stands among the discounts: counted here too, more would be paid than was asked for.
      return !facts.isPriceCut && (receiptBlock ?? facts.receiptBlock) === block;
    })
    .map(keywordsOf);

/** The company that gets the bill instead of the guest. */
export function transferClientKeywords({ clientCard }: KeywordMap): Keywords | null {
  const client = clientCard?.transferClient;
  if (!client) return null;
  return {
    '{yKlient}': orDash(client.transferClientName),
    '{yAddress}': orDash(client.address),
    '{yDestAddress}': orDash(client.zip),
    '{yPhone}': orDash(client.phone),
    '{yMail}': orDash(client.mail),
  };
}

/**
 * Without a company to bill there is nothing to print, even if the bill has such a payment. The
 * last day counts from the day of printing: a limit of 14 days on 1 March gives 15 March, and a
 * missing limit gives the same day.
 */
function transfers(map: KeywordMap): Keywords[] {
  const client = transferClientKeywords(map);
  if (!client) return [];
  const days = map.clientCard?.transferClient?.timeLimit ?? 0;
  return paidBy(map, 'bankTrans', (payment) => ({
    ...client,
    ...sumOf(payment),
    '{yKlDays}': String(days),
    '{yKlEndDay}': dayjs().add(days, 'day').format(DATE_FORMAT),
  }));
}

/** What each block about payments prints: one set of keywords for each payment of its kind. */
export const paymentBlocks = {
  // Shows the money that changed hands, not the sum paid: a bill of 5 paid with 10 prints 10.00
  // and 5.00.
  cashPay: (map: KeywordMap) =>
    paidBy(map, 'cashPay', ({ cashIn, cashOut }) => ({ '{cashIN}': money(cashIn), '{cashOUT}': money(cashOut) })),
  bankPay: (map: KeywordMap) =>
    paidBy(map, 'bankPay', (payment) => ({ ...sumOf(payment), '{EMV_CustomerReceipt}': '' })),
  bankTrans: transfers,
  // A missing room or guest shows as a dash, a missing hotel name as nothing.
  hotelPay: (map: KeywordMap) =>
    paidBy(map, 'hotelPay', (payment) => ({
      ...sumOf(payment),
      '{room}': orDash(payment.room),
      '{hotelName}': printableText(payment.hotelName),
      '{hotelClient}': orDash(payment.clientName),
    })),
  giftoPay: (map: KeywordMap) =>
    paidBy(map, 'giftoPay', (payment) => ({
      ...sumOf(payment),
      '{transactionId}': printableText(payment.terminalTransactionId),
      '{card}': printableText(payment.card),
    })),
  // The description is a text from a record: a type called "{Beep}" prints with a blank before it
  // and rings nothing.
  customPay: (map: KeywordMap) =>
    paidBy(map, 'customPay', (payment) => ({
      ...sumOf(payment),
      '{customPayName}': printableText(payment.description),
      '{paymentAdditionalInfo}': printableText(payment.additionalInfo),
    })),
  customClPay: (map: KeywordMap) => paidBy(map, 'customClPay'),
};
