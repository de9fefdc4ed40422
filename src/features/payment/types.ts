import type { ComponentType } from 'react';
import type { BusinessClient, ClientCard, SelectedClient } from '@/features/clients/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { PaymentAvailability, PaymentType } from '@/features/paymentTypes/types';
import type { PlainTranslationKey } from '@/translations/key';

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
    'Payment/CANCEL_PAYMENT_SUCCESS': object;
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

/** Who pays from an account, with bonus money or by transfer. What is chosen is answered with false when it won't do. */
export interface PaymentClients {
  ClientSearchModal: ComponentType<{
    title: PlainTranslationKey;
    onClose: () => void;
    /** `isByHand` when the client was picked from a list, not read from a card. */
    onChosen: (client: ClientCard, isByHand: boolean) => Promise<boolean>;
  }>;
  BusinessClientSearch: ComponentType<{
    onClose: () => void;
    onChosen: (company: BusinessClient) => Promise<boolean>;
  }>;
  getClientCardById: (clientCardId: number, invoice: Invoice) => Promise<ClientCard>;
  addClientCardToInvoice: (client: SelectedClient, invoice: Invoice) => Promise<unknown>;
}

declare module '@/core/services' {
  interface OptionalServices {
    paymentClients: PaymentClients;
    /** A card that comes back takes the money; what is then left to give back is answered. */
    addReturnGiftProductToInvoice: (invoiceNo: number, sum: number, row: InvoiceRow) => Promise<number>;
    removeReturnGiftProductFromInvoice: (invoiceNo: number) => Promise<void>;
    /** Writes down on the rows what bonus they earn. */
    calculateClientCollectedBonus: (invoice: Invoice, rows: readonly InvoiceRow[], card: ClientCard) => Promise<void>;
  }
}
