import type { InvoicePayment } from '@/features/invoice/types';

/** A charge of which nobody knows yet whether it went through. */
export interface GiftoAttempt {
  /** The number of the payment on its bill, given out before the card was charged: each retry sends the same. */
  rowId: number;
  cardLast4: string;
  amount: number;
  /** Milliseconds since 1970. */
  sentAt: number;
}

/** Money that went back to a card for a closed bill, as its credit invoice books it. */
export type GiftoCreditPayment = Pick<
  InvoicePayment,
  'paymentType' | 'paymentSum' | 'terminalTransactionId' | 'card' | 'cardName'
>;

/** A payment of an open bill that may be back on its card. */
export interface GiftoReturn {
  payment: InvoicePayment;
  /** Milliseconds since 1970. */
  askedAt: number;
  /** It has gone back and is out of the shifts. Its bill has ended, maybe with this money still on it. */
  isCounted?: true;
}

export interface GiftoState {
  /** The payment type of these cards; null where the back office has none for them. */
  paymentTypeId: number | null;
  /** By the number of the bill: there is one at most. */
  unconfirmedAttempts: Readonly<Record<number, GiftoAttempt>>;
  /** What has gone back for closed bills, by their numbers, until a credit invoice has booked it. */
  returned: Readonly<Record<number, readonly GiftoCreditPayment[]>>;
  /** By the numbers of the payments, from before the back office is asked until it is known and booked. */
  returning: Readonly<Record<number, GiftoReturn>>;
}

export interface GiftoBalance {
  /** Ready to be shown, as is `validTo`. */
  maskedPan: string;
  balance: number;
  validTo: string;
  isExpired: boolean;
}

/** Never kept anywhere: neither on the disk nor in a log. */
export interface GiftoCard {
  pan: string;
  cvv: string;
}

interface HowMuch {
  /** The card held less than was asked for. */
  partialPayment?: boolean;
}

/** What is sure to be in the answer to a charge, of the payment that the back office has written onto its copy of the bill. */
export type GiftoCharge = HowMuch &
  Pick<InvoicePayment, 'rowId' | 'paymentType' | 'paymentSum' | 'terminalTransactionId' | 'card' | 'paymentTypeDto'>;

export type ChargedPayment = InvoicePayment & HowMuch;

declare module '@/core/store/actions' {
  interface Actions {
    'Gifto/ATTEMPT_UNCONFIRMED': { invoiceNo: number; attempt: GiftoAttempt };
    'Gifto/ATTEMPT_RESOLVED': { invoiceNo: number };
    'Gifto/SET_CONFIG': { paymentTypeId: number | null };
    'Gifto/RETURN_ASKED': GiftoReturn;
    'Gifto/RETURN_COUNTED': { rowId: number };
    'Gifto/RETURN_SETTLED': { rowId: number };
    'Gifto/RETURNED': { invoiceNo: number; payment: GiftoCreditPayment };
    'Gifto/RETURN_BOOKED': { invoiceNo: number; payment: Pick<GiftoCreditPayment, 'terminalTransactionId'> };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    gifto: GiftoState;
  }
}
