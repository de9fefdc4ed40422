import type { PaymentAvailability, PaymentType } from '@/features/paymentTypes/types';

/** The sums of one payment that is being entered. */
export interface PaymentAmounts {
  /** Paid before it. */
  paid: number;
  /** What the guest hands over. */
  currentPayment: number;
  /** Left to pay after it; never below 0. */
  toPay: number;
  /** The change; never below 0. */
  toPayBack: number;
  /** It settles the bill; known once it is booked. */
  endInvoice?: boolean;
  /** The tip chosen before a card terminal starts. */
  emvTip?: number;
}

/** The room that a payment is charged to. */
export interface HotelPayment {
  hotelId: number;
  room: string;
  clientName?: string;
}

export interface EveryPayConfig {
  isActive: boolean;
  /** The payment type that is paid on the guest's own phone. */
  paymentTypeId: number;
}

/** The payment under way, and the ways to pay. */
export interface PaymentRootState {
  paymentType: number | null;
  active: boolean;
  activeInvoiceId: number | null;
  /** How the last one ended. */
  completed: boolean;
  error: string | null;
  paymentTypes: readonly PaymentType[];
  availablePaymentTypes: PaymentAvailability;
  everyPayConfig: EveryPayConfig;
  /** Of the sale that a terminal runs. */
  transactionId: string;
  /** A hotel or a gift card service hasn't answered yet whether it has charged. */
  roomChargePending: boolean;
}

/** What the card terminal says of the transaction under way. */
export interface TerminalState {
  /** Its receipt, until the bill goes to the back office. */
  receipt: string;
  sum: number;
  status: string;
  /** Digits of the PIN typed so far. */
  pinLength: number;
  transactionInfo: Readonly<Record<string, unknown>>;
  transactionType: string;
}

export interface PaymentState {
  root: PaymentRootState;
  terminal: TerminalState;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Payment/START': { sum: number; invoiceNo: number; paymentTypeId: number | null };
    'Payment/CLOSE': object;
    /** Tells the back office of payments taken back. */
    'Payment/CANCEL_PAYMENT_REQUEST': object;
    'Payment/CANCEL_PAYMENT_SUCCESS': { invoiceNo?: number };
    'Payment/CANCEL_PAYMENT_FAILED': object;
    'Payment/START_EMV_PAYMENT_CANCELLATION': object;
    'Payment/GET_REQUEST': object;
    'Payment/GET_SUCCESS': { data: readonly PaymentType[] };
    'Payment/GET_FAIL': object;
    'Payment/AVAILABLE_PAYMENT_TYPES': { data: PaymentAvailability };
    'Payment/SET_EVERY_PAY_STATUS': Partial<EveryPayConfig>;
    'Payment/SET_ROOM_CHARGE_PENDING': { pending: boolean };
    SET_TRANSACTION_ID: { transactionId: string };
    TERMINAL_TRANSACTION_START: { sum: number; invoiceNo: number };
    TERMINAL_TRANSACTION_FAILED: { message: string };
    TERMINAL_TRANSACTION_SUCCESS: { receipt?: string };
    TERMINAL_TRANSACTION_STATUS: { value: string };
    TERMINAL_TRANSACTION_TYPE: Partial<Pick<TerminalState, 'transactionInfo'>> & { transaction?: string };
    RESET_TERMINAL_TRANSACTION_STATUS: object;
    PIN_INPUT: object;
    PIN_DELETE: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    payment: PaymentState;
  }
}
