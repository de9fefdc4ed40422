import dayjs from 'dayjs';
import { PaymentTypeId } from '@/core/constants/enums';
import { DATE_FORMAT } from '@/core/constants/formats';
import { service } from '@/core/services';
import { numberToFixed } from '@/core/utils/numbers';
import { FIRST_OWN_TYPE } from '@/features/paymentTypes/rules/companyTypes';
import type { KeywordMap, Keywords, PrintedPayment } from './keywords';
import { printableText } from './tokens';

declare module '@/core/services' {
  interface Services {
    /** A gift card's number with all but its ends crossed out. */
    formatGiftoReceiptCard: (card: string) => string;
  }
}

const { cash, emv, emvTip, fakeEmv, customPayment, bankTransfer, hotelPay } = PaymentTypeId;
const CARDS: readonly number[] = [emv, fakeEmv];
const CLIENT_CARDS: readonly number[] = [
  PaymentTypeId.discountPayCard,
  PaymentTypeId.creditCard,
  PaymentTypeId.bonusPayment,
];

export const orDash = (value: unknown): string => (value ? printableText(value) : '-');
const money = (sum: number | null | undefined): string => (sum === null || sum === undefined ? '' : numberToFixed(sum));
const sumOf = ({ paymentSum }: PrintedPayment): Keywords => ({ '{paymentSUM}': numberToFixed(paymentSum) });

const paidBy = (
  { payments = [] }: KeywordMap,
  isMeant: (type: number) => boolean,
  keywordsOf: (payment: PrintedPayment) => Keywords = sumOf,
): Keywords[] => payments.filter(({ paymentType }) => isMeant(paymentType)).map(keywordsOf);

const isGifto = ({ giftoPaymentTypeId }: KeywordMap, type: number): boolean =>
  !!giftoPaymentTypeId && type === giftoPaymentTypeId;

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

function transfers(map: KeywordMap): Keywords[] {
  const client = transferClientKeywords(map);
  if (!client) return [];
  const days = map.clientCard?.transferClient?.timeLimit ?? 0;
  return paidBy(
    map,
    (type) => type === bankTransfer,
    (payment) => ({
      ...client,
      ...sumOf(payment),
      '{yKlDays}': String(days),
      '{yKlEndDay}': dayjs().add(days, 'day').format(DATE_FORMAT),
    }),
  );
}

/** What each block about payments prints: one set of keywords for each payment of its kind. */
export const paymentBlocks = {
  cashPay: (map: KeywordMap) =>
    paidBy(
      map,
      (type) => type === cash,
      ({ cashIn, cashOut }) => ({ '{cashIN}': money(cashIn), '{cashOUT}': money(cashOut) }),
    ),
  bankPay: (map: KeywordMap) =>
    paidBy(
      map,
      (type) => CARDS.includes(type),
      (payment) => ({ ...sumOf(payment), '{EMV_CustomerReceipt}': '' }),
    ),
  bankTrans: transfers,
  hotelPay: (map: KeywordMap) =>
    paidBy(
      map,
      (type) => type === hotelPay,
      (payment) => ({
        ...sumOf(payment),
        '{room}': orDash(payment.room),
        '{hotelName}': printableText(payment.hotelName),
        '{hotelClient}': orDash(payment.clientName),
      }),
    ),
  giftoPay: (map: KeywordMap) =>
    paidBy(
      map,
      (type) => isGifto(map, type),
      (payment) => ({
        ...sumOf(payment),
        '{transactionId}': printableText(payment.terminalTransactionId),
        '{card}': service('formatGiftoReceiptCard')?.(payment.card) ?? '',
      }),
    ),
  customPay: (map: KeywordMap) =>
    paidBy(
      map,
      (type) => !isGifto(map, type) && (type === customPayment || type === emvTip || type >= FIRST_OWN_TYPE),
      (payment) => ({
        ...sumOf(payment),
        '{customPayName}': printableText(payment.description),
        '{paymentAdditionalInfo}': printableText(payment.additionalInfo),
      }),
    ),
  customClPay: (map: KeywordMap) => paidBy(map, (type) => CLIENT_CARDS.includes(type)),
};
