import { messageOf } from '@/core/api/errors';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import type { Device } from '@/features/devices/types';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import type { IdCardClient } from './ecr/idCard';

/** What a terminal is asked to take from a card. */
export interface SaleOrder {
  device: Device;
  /** For a client's card that is loaded with money: a number made for it. */
  invoiceNo: number;
  /** Without the tip. */
  sum: number;
  /** Chosen at the till, before the terminal is asked. */
  tip: number;
  currency: string;
  isTopUp: boolean;
}

/** What it is asked to give back: the whole payment. */
export interface ReversalOrder {
  device: Device;
  payment: InvoicePayment;
  /** The tip that was given with it, where the terminal gives it back, too. */
  tipPayment: InvoicePayment | null;
}

/** By what the terminal's maker finds the same payment again. Each terminal has some of them. */
export interface TerminalIds {
  saleId: string;
  serviceId: string;
  poiid: string;
  apiAddress: string;
  transactionId: string;
  uti: string;
  /** It keeps a document of that number open until it is closed, with what it has answered so far. */
  openDocument: { operationId: string | null; answer: TerminalAnswer | null } | null;
}

/** Money that a terminal has moved, to or from a card. Sums are never negative. */
export interface MovedMoney {
  /** What the bill gets or gives, without the tip; it may be less than was asked for. */
  saleAmount: number;
  /** The part that is a tip. */
  tipAmount: number;
  stan?: string;
  /** Its number, all but the last digits masked. */
  card?: string;
  cardName?: string;
  terminalTransactionId?: string;
  additionalInfo?: string;
  /** The terminal's own time of it. */
  paymentTime?: string;
}

/** What a terminal prints, in a form that its driver's `print` understands. */
export type TerminalPaper = unknown;

/** What the shop keeps, and what the guest gets. */
export interface TerminalPapers {
  merchantPaper?: TerminalPaper;
  customerPaper?: TerminalPaper;
}

/**
 * How a question to a terminal ended. Only the terminal's own word on this payment refuses it, or what has failed before it
 * could hear of it. All else is unknown: the card may have been charged.
 */
export type TerminalAnswer =
  | ({ outcome: 'approved'; money: MovedMoney } & TerminalPapers)
  /** `why` is for the cashier: a translation's key, or a text that is shown as it is. */
  | ({ outcome: 'refused'; why: string } & TerminalPapers)
  /**
   * `why` is for the log. An answer that may still come counts when it does: it is `later`, and never rejects. A terminal
   * that `hasNone` knows of no such payment; while it may still be at work on it, that says nothing.
   */
  | { outcome: 'unknown'; why: string; later?: Promise<TerminalAnswer>; hasNone?: true };

export const refused = (why: string): TerminalAnswer => ({ outcome: 'refused', why });
export const refusedBy = (error: unknown): TerminalAnswer => refused(messageOf(error));
export const unknown = (why: string): TerminalAnswer => ({ outcome: 'unknown', why });

/** What a driver may do while a terminal works on its order. */
export interface Conversation {
  /**
   * Shows the cashier how far it is: a translation's key, or a text that is shown as it is. From some point on nobody can
   * stop it any more.
   */
  tell: (status: string, mayStop?: boolean) => void;
  /** Keeps by what the terminal can be asked again. Await it before the order leaves: it is on the disk then. */
  note: (ids: Partial<TerminalIds>) => Promise<void>;
  /** Fires once `cancel` has gone through. The payment may have been approved before that: wait for its own answer. */
  stopped: AbortSignal;
}

/**
 * What the till keeps on its disk of an order until its money is on a bill, so that neither a lost answer nor a power cut
 * can lose it.
 */
export interface PendingPayment extends Partial<TerminalIds> {
  /** The terminal's model; records of older versions lack it. */
  deviceId?: number;
  invoiceNo: number;
  /** The number that the terminal was told, where the bill has another one since. */
  orderedAs?: number;
  /** With the tip, as the card was to be charged. */
  saleAmount: number;
  tipAmount?: number;
  currency: string;
  isTopUp: boolean;
  vxUserId?: number;
  /** In UTC. */
  startTime: string;
  /** Money that goes back. */
  reversal?: {
    payment: InvoicePayment;
    tipPayment: InvoicePayment | null;
    /** The bill was open when somebody decided that the money goes back. */
    wasOpen?: boolean;
  };
}

/**
 * One kind of card terminal. It only speaks with the terminal: records, bookings, papers and questions are the same for
 * all, and made by the run of a card payment. Its feature brings it along, and `app/cardTerminals.ts` lists them all.
 */
export interface CardTerminal {
  /** Charges a card. Never rejects for what became of the payment: see `TerminalAnswer`. */
  sale: (order: SaleOrder, conversation: Conversation) => ThunkAction<Promise<TerminalAnswer>>;
  /**
   * What became of an order whose answer was lost, or that was under way when the till died. Asks as often as it makes sense,
   * and gives up when `signal` fires. Without it the cashier is asked at once. The device may have been removed since.
   */
  lookUp?: (
    pending: PendingPayment,
    device: Device | undefined,
    signal: AbortSignal,
    note: Conversation['note'],
  ) => ThunkAction<Promise<TerminalAnswer>>;
  /** Whether the terminal has a name for that order. Without it `lookUp` finds all of them. */
  mayLookUp?: (pending: PendingPayment) => boolean;
  /** Asks the terminal to stop; rejects when it doesn't. Without it there is no cancel button. */
  cancel?: (pending: PendingPayment, device: Device | undefined) => ThunkAction<Promise<void>>;
  /** Gives a payment back to its card. */
  reverse: (order: ReversalOrder, conversation: Conversation) => ThunkAction<Promise<TerminalAnswer>>;
  /** A payment goes back with its tip. */
  returnsTips?: true;
  /** Prints what the terminal gave with its answer. */
  print?: (paper: TerminalPaper, device: Device, copy: 'merchant' | 'customer') => ThunkAction<Promise<void>>;
  /** Whether there is anything to print on: a waiter's phone may have nothing. Without it there always is. */
  hasPrinter?: (state: RootState) => boolean;

  /** Reads the guest's card before the sum is fixed, since it may bring a discount. Rejects when there is to be no payment. */
  readCard?: (invoice: Invoice, sum: number, device: Device) => ThunkAction<Promise<void>>;
  /** The cashier asks for a tip before the terminal starts. */
  asksTip?: (state: RootState) => boolean;

  /** Prints the receipts of an earlier payment again. These reject with the reason, as the cashier should read it. */
  reprint?: { by: PaymentName; print: (payment: InvoicePayment, device: Device) => ThunkAction<Promise<void>> };
  /** Brings the payments that it has stored to the bank. */
  sendToBank?: (device: Device) => ThunkAction<Promise<void>>;
  printReport?: (device: Device) => ThunkAction<Promise<void>>;
  /**
   * Reads an identity card for the client's form. Rejects with the reason when there is none to read, and with "cancel" once
   * `stopped` has fired and the terminal has let go of it.
   */
  readIdCard?: (device: Device, stopped: AbortSignal) => ThunkAction<Promise<IdCardClient>>;
}

/** What a payment is found by on its terminal. */
export type PaymentName = 'stan' | 'terminalTransactionId' | 'additionalInfo';

declare module '@/core/services' {
  interface Services {
    /** By the device's model. */
    cardTerminals: Readonly<Partial<Record<number, CardTerminal>>>;
  }
}

/** Whether the terminal asks the guest for a tip: there is no bill for one where money is put on a client's card. */
export const mayTip = (state: RootState, { isTopUp }: SaleOrder): boolean => !isTopUp && setting(state, 'enableEmvTip');

/** Who speaks with a terminal; nobody where this till can't. */
export const cardTerminal = (deviceId: number): CardTerminal | undefined => service('cardTerminals')?.[deviceId];
