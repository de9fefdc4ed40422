/*
 * Reads the messages of a terminal and decides what became of an order. Payments and reversals end
 * as approved, refused or unknown; refusalOf makes an error for other requests and lends its text
 * to refused reversals. Reasons come from the additional response, which is unpacked into names
 * and values and then translated where the name is known. The fields are optional because the
 * answers come from outside, and a missing result is never taken for success or refusal.
 */
import { roundMoney } from '@/core/utils/numbers';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import type { MovedMoney, TerminalAnswer } from '../cardTerminal';
import { refused, unknown } from '../cardTerminal';
import { errorText, TerminalError, translateAdyenError } from './errors';
import type { Names } from './packedTexts';
import { parseAdditionalResponse, recordIn, textIn } from './packedTexts';
import type { ReceiptLine } from './receipts';

interface Result {
  Result?: 'Success' | 'Partial' | 'Failure';
  ErrorCondition?: string;
  AdditionalResponse?: string;
}

export interface PaymentReceipt {
  DocumentQualifier?: string;
  OutputContent?: { OutputText?: ReceiptLine[] };
}

interface Answered {
  Response?: Result;
  POIData?: { POITransactionID?: { TransactionID?: string; TimeStamp?: string } };
  PaymentReceipt?: PaymentReceipt[];
}

export interface PaymentResponse extends Answered {
  PaymentResult?: {
    AmountsResp?: { AuthorizedAmount?: number; TipAmount?: number };
    PaymentAcquirerData?: { ApprovalCode?: string };
    PaymentInstrumentData?: { CardData?: { MaskedPan?: string; PaymentBrand?: string } };
  };
}

/**
 * Response tells how the query itself went; how the earlier payment or reversal went stands in the
 * repeated message. A successful query may therefore carry a failed payment.
 */
export interface TransactionStatusResponse {
  Response?: Result;
  RepeatedMessageResponse?: {
    MessageHeader?: { ServiceID?: string };
    RepeatedResponseMessageBody?: { PaymentResponse?: PaymentResponse; ReversalResponse?: Answered };
  };
}

export interface CardAcquisitionResponse {
  Response?: Result;
  LoyaltyAccount?: { LoyaltyAccountID?: { LoyaltyID?: string } }[];
}

export interface NexoAnswer {
  SaleToPOIResponse?: {
    MessageHeader?: { ServiceID?: string };
    PaymentResponse?: PaymentResponse;
    ReversalResponse?: Answered;
    TransactionStatusResponse?: TransactionStatusResponse;
    PrintResponse?: { Response?: Result };
    CardAcquisitionResponse?: CardAcquisitionResponse;
  };
  /** What the terminal's maker tells when nobody has answered. */
  SaleToPOIRequest?: { EventNotification?: { EventDetails?: string } };
}

/**
 * Partial counts as done because a part of the sum was charged; moneyOf then takes the authorized
 * amount instead of the one asked for.
 */
export const isDone = (response: Result | undefined): boolean =>
  response?.Result === 'Success' || response?.Result === 'Partial';

/** It works on something else, or on this very order. */
export const isOccupied = (response: Result | undefined): boolean =>
  response?.ErrorCondition === 'Busy' || response?.ErrorCondition === 'InProgress';

/**
 * Null when there is no receipt of that kind or it has no text; of several, the first is taken.
 */
export const receiptOf = (receipts: readonly PaymentReceipt[] | undefined, qualifier: string): ReceiptLine[] | null =>
  receipts?.find(({ DocumentQualifier }) => DocumentQualifier === qualifier)?.OutputContent?.OutputText ?? null;

const papersOf = ({ PaymentReceipt }: Answered) => ({
  merchantPaper: receiptOf(PaymentReceipt, 'CashierReceipt'),
  customerPaper: receiptOf(PaymentReceipt, 'CustomerReceipt'),
});

/** What the guest's card was charged. It may be less than was asked for, and hold a tip that was given at the terminal. */
function moneyOf(response: PaymentResponse, serviceId: string, asked: number): MovedMoney {
  const { AmountsResp, PaymentAcquirerData, PaymentInstrumentData } = response.PaymentResult ?? {};
  // The defaults replace missing amounts only: an authorized 0 stays 0.
  const { AuthorizedAmount = asked, TipAmount = 0 } = AmountsResp ?? {};
  const { MaskedPan = '', PaymentBrand = '' } = PaymentInstrumentData?.CardData ?? {};
  const { TransactionID = '', TimeStamp } = response.POIData?.POITransactionID ?? {};
  // The authorized amount includes the tip: 22.5 with a tip of 2.5 makes a sale of 20. Rounding
  // removes what the subtraction of fractions leaves behind. The payment time is left out
  // altogether when the terminal gives none.
  return {
    saleAmount: roundMoney(AuthorizedAmount - TipAmount),
    tipAmount: TipAmount,
    stan: PaymentAcquirerData?.ApprovalCode ?? '',
    card: MaskedPan,
    cardName: PaymentBrand,
    terminalTransactionId: TransactionID,
    additionalInfo: serviceId,
    ...(TimeStamp ? { paymentTime: TimeStamp } : {}),
  };
}

/**
 * JSON answers can nest the code in additionalData, while form pairs can hold it only at the top,
 * so both places are tried.
 */
const acquirerCode = (more: Names): string =>
  textIn(recordIn(more, 'additionalData'), 'acquirerResponseCode') || textIn(more, 'acquirerResponseCode');

/** Why a card wasn't charged: by the bank's code, else in the terminal's own words. */
function resolveAdyenPaymentErrorMessage(more: Names, fallback: string): string {
  // The bank's code, or else the message, is looked up for a translation; an unknown one gives way
  // to the reason, the message and the fallback, in that order. With message "X1" and reason "Ask
  // your bank", the reason is shown.
  const [reason, message] = [textIn(more, 'refusalReason'), textIn(more, 'message')];
  return translateAdyenError(acquirerCode(more) || message, reason || message || fallback);
}

/**
 * The type admits undefined so that a missing condition can be looked up directly.
 */
const CANCELLED: readonly (string | undefined)[] = ['Aborted', 'Cancel'];

export interface ReadPayment {
  response: PaymentResponse | undefined;
  serviceId: string;
  /** The sum asked for: some terminals don't repeat it. */
  asked: number;
}

/** What a terminal says of a payment. */
export function parsePaymentOutcome({ response, serviceId, asked }: ReadPayment): TerminalAnswer {
  const { Result, ErrorCondition, AdditionalResponse } = response?.Response ?? {};
  if (response && isDone(response.Response)) {
    return { outcome: 'approved', money: moneyOf(response, serviceId, asked), ...papersOf(response) };
  }
  // Tested before the result, so a cancelled payment is refused even when the answer has no
  // Result.
  if (CANCELLED.includes(ErrorCondition)) {
    return refused('labels.terminalPayment.returnCodeMessage.transactionCancelled');
  }
  // Only a plain Failure proves that the payment was turned down. No response, or a result of
  // another kind, leaves open whether the card was charged.
  if (Result !== 'Failure') return unknown(`The terminal answered "${Result ?? ''}"`);
  if (isOccupied(response?.Response)) return refused(errorText('TerminalBusy'));
  const declined = translate('labels.payment.tapToPayPaymentDeclined');
  const why = resolveAdyenPaymentErrorMessage(parseAdditionalResponse(AdditionalResponse), declined);
  return refused(why);
}

/** Why it didn't do anything else that it was asked, as far as it says so. */
export function refusalOf(response: Result | undefined, fallback: PlainTranslationKey): TerminalError {
  // Here the message goes before the refusal reason, the other way round than for payments. Known
  // words are translated and others shown as they came; without any, the caller's fallback is
  // used.
  const { ErrorCondition = '', AdditionalResponse } = response ?? {};
  if (isOccupied(response)) return new TerminalError('TerminalBusy', errorText('TerminalBusy'));
  const more = parseAdditionalResponse(AdditionalResponse);
  const words = textIn(more, 'message') || textIn(more, 'refusalReason');
  return new TerminalError(ErrorCondition || 'Failure', translateAdyenError(words, words || translate(fallback)));
}

/** What a terminal says of a payment that was to go back. The whole payment does, or nothing. */
export function parseAdyenSDKReversalResponse(response: Answered | undefined, sum: number, tip = 0): TerminalAnswer {
  const result = response?.Response;
  // Partial isn't accepted here, unlike for a payment, and ends as unknown below. The money is the
  // sum and tip the caller named, since the answer's own amounts aren't read.
  if (response && result?.Result === 'Success') {
    const terminalTransactionId = response.POIData?.POITransactionID?.TransactionID ?? '';
    const money = { saleAmount: sum, tipAmount: tip, terminalTransactionId };
    return { outcome: 'approved', money, ...papersOf(response) };
  }
  if (result?.Result !== 'Failure') return unknown(`The terminal answered "${result?.Result ?? ''}"`);
  return refused(refusalOf(result, 'labels.terminalPayment.unableToReverseTransaction').message);
}
