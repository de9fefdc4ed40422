/*
 * Builds the requests that a terminal understands, without sending them. A caller first makes a
 * header from the state, the terminal's id and the category, and then passes it to the builder of
 * the same category, which puts one body beside it. Requests about an earlier one carry a
 * reference to it as well as a header of their own.
 */
import { appVersion } from '@/core/constants/environment';
import { hostApi } from '@/core/platform/hostApi';
import { platformName, platformVersion } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import { JSONToBase64 } from '@/core/utils/encoding';
import { actionTime } from '@/core/utils/timeStamps';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectCurrencyCode } from '@/features/config/selectors';
import { terminalError } from './errors';
import type { ReceiptLine } from './receipts';

export type MessageCategory =
  'Payment' | 'Reversal' | 'TransactionStatus' | 'Abort' | 'EnableService' | 'CardAcquisition' | 'Print' | 'Diagnosis';

/**
 * ServiceID names this one message, SaleID the till and POIID the terminal.
 */
export interface MessageHeader {
  ProtocolVersion: '3.0';
  MessageClass: 'Service' | 'Device';
  MessageCategory: MessageCategory;
  MessageType: 'Request';
  SaleID: string;
  ServiceID: string;
  POIID: string;
}

/** By these a terminal finds again what it was asked. */
export interface MessageReference {
  MessageCategory: MessageCategory;
  SaleID: string;
  ServiceID: string;
}

/**
 * Beside the header stands a single body, under the name of its request.
 */
export interface NexoRequest {
  SaleToPOIRequest: { MessageHeader: MessageHeader; [body: string]: unknown };
}

/** The till's own name in every message. */
export function saleIdOf(state: RootState): string {
  const cashpointId = selectCashpointId(state);
  // Only a missing id is turned down; 0 would pass. As each header needs this name, the error
  // comes before a request can be built.
  if (cashpointId === undefined) throw terminalError('InvalidCashpointID');
  return `VornexPOS-${cashpointId}`;
}

/**
 * The service id is the last ten digits of the time in milliseconds: 1700000000123 gives
 * "0000000123". It stays a text, as a number would lose the leading zeros. Printing is addressed
 * to the device, all else to the service.
 */
export const getMessageHeader = (state: RootState, POIID: string, category: MessageCategory): MessageHeader => ({
  ProtocolVersion: '3.0',
  MessageClass: category === 'Print' ? 'Device' : 'Service',
  MessageCategory: category,
  MessageType: 'Request',
  SaleID: saleIdOf(state),
  ServiceID: `${Date.now()}`.slice(-10),
  POIID,
});

const request = (MessageHeader: MessageHeader, name: string, body: object): NexoRequest => ({
  SaleToPOIRequest: { MessageHeader, [name]: body },
});

/** The sale's time: local, without a zone. */
const now = (): string => actionTime().slice(0, 19);

/**
 * The host's platform name goes first, where there is a host; the version is made a text whatever
 * its type.
 */
const generateApplicationInfo = () => ({
  applicationInfo: {
    externalPlatform: { name: 'Tarquel AS', integrator: 'Tarquel AS' },
    merchantApplication: { name: 'Vornex POS', version: appVersion },
    merchantDevice: { os: hostApi?.platform ?? platformName, osVersion: `${platformVersion}` },
  },
});

/**
 * The field holds one text, so the details travel as JSON in base64. Those of the caller are
 * spread last and would win over a general one of the same name.
 */
const toAcquirer = (more: object): string => JSONToBase64({ ...generateApplicationInfo(), ...more });

/**
 * An empty code falls back to the euro too.
 */
const currencyOf = (state: RootState): string => selectCurrencyCode(state) || 'EUR';

export interface NexoPayment {
  transactionId: string;
  amounts: { currency: string; total: number; tip?: number };
  language: string;
  /** The terminal asks the guest for a tip. */
  asksTip?: boolean;
}

/**
 * The total goes out as it is: a tip is named beside it and not added, and one of zero is left
 * out. With asksTip the tender options also tell the terminal to ask for a gratuity.
 */
export const buildNexoPaymentRequest = (
  header: MessageHeader,
  { transactionId, amounts: { currency, total, tip = 0 }, language, asksTip }: NexoPayment,
): NexoRequest =>
  request(header, 'PaymentRequest', {
    SaleData: {
      SaleTransactionID: { TransactionID: transactionId, TimeStamp: now() },
      SaleToAcquirerData: toAcquirer({ tenderOption: asksTip ? 'AskGratuity,ReceiptHandler' : 'ReceiptHandler' }),
      OperatorLanguage: language,
    },
    PaymentTransaction: {
      AmountsReq: { Currency: currency, RequestedAmount: total, ...(tip > 0 ? { TipAmount: tip } : {}) },
    },
  });

export interface NexoReversal {
  transactionId: string;
  /** When it was paid, as the payment says. */
  paymentTime: string;
  /** Named by some terminals only. */
  sum?: number;
}

/**
 * Two times are in play: the original payment is found by its id and its own time, passed on
 * unchanged, while the sale data bear the present one. Without a sum ReversedAmount is left out,
 * which isn't the same as sending 0.
 */
export const buildNexoReversalRequest = (
  state: RootState,
  header: MessageHeader,
  { transactionId, paymentTime, sum }: NexoReversal,
): NexoRequest =>
  request(header, 'ReversalRequest', {
    OriginalPOITransaction: { POITransactionID: { TransactionID: transactionId, TimeStamp: paymentTime } },
    ...(sum === undefined ? {} : { ReversedAmount: sum }),
    ReversalReason: 'MerchantCancel',
    SaleData: {
      SaleTransactionID: { TransactionID: transactionId, TimeStamp: now() },
      SaleToAcquirerData: toAcquirer({ currency: currencyOf(state) }),
    },
  });

/**
 * The reference names the earlier request, the header this query. Both receipts are asked for by
 * the qualifiers under which receiptOf later looks for them.
 */
export const buildNexoTransactionStatusRequest = (header: MessageHeader, reference: MessageReference): NexoRequest =>
  request(header, 'TransactionStatusRequest', {
    ReceiptReprintFlag: true,
    DocumentQualifier: ['CashierReceipt', 'CustomerReceipt'],
    MessageReference: reference,
  });

/**
 * The reference must hold the ServiceID of the order to stop; the one in the header belongs to the
 * abort itself.
 */
export const buildNexoAbortRequest = (header: MessageHeader, reference: MessageReference): NexoRequest =>
  request(header, 'AbortRequest', { AbortReason: 'MerchantAbort', MessageReference: reference });

/** Ends what the terminal does with a card, and shows the guest these lines. */
export const buildNexoEnableServiceRequest = (header: MessageHeader, lines: readonly string[]): NexoRequest =>
  request(header, 'EnableServiceRequest', {
    TransactionAction: 'AbortTransaction',
    DisplayOutput: {
      Device: 'CustomerDisplay',
      InfoQualify: 'Display',
      OutputContent: {
        PredefinedContent: { ReferenceID: 'AcceptedAnimated' },
        OutputFormat: 'Text',
        OutputText: lines.map((Text) => ({ Text })),
      },
    },
  });

/**
 * The total is zero because the card is only to be read, not charged. The key is passed on as the
 * caller gave it.
 */
export const buildNexoCardAcquisitionRequest = (header: MessageHeader, idCardKey: string): NexoRequest =>
  request(header, 'CardAcquisitionRequest', {
    SaleData: {
      SaleTransactionID: { TimeStamp: now(), TransactionID: `${Date.now()}` },
      SaleToPOIData: idCardKey,
    },
    CardAcquisitionTransaction: { TotalAmount: 0 },
  });

/**
 * PrintEnd asks for the answer once the printing is over, so that it can tell whether the paper
 * came out. The lines must already be in the terminal's pieces.
 */
export const buildNexoPrintRequest = (header: MessageHeader, lines: readonly ReceiptLine[]): NexoRequest =>
  request(header, 'PrintRequest', {
    PrintOutput: {
      DocumentQualifier: 'Document',
      ResponseMode: 'PrintEnd',
      OutputContent: { OutputFormat: 'Text', OutputText: lines },
    },
  });

/**
 * With the flag set the terminal also checks its hosts, which is what the diagnosis reads from
 * HostStatus.
 */
export const buildNexoDiagnosisRequest = (header: MessageHeader, HostDiagnosisFlag: boolean): NexoRequest =>
  request(header, 'DiagnosisRequest', { HostDiagnosisFlag });
