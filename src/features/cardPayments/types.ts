import type { MovedMoney, PendingPayment } from '@/features/terminals/cardTerminal';

/** What stands on the disk from before a terminal is asked until its money is on a bill there. */
export interface PendingRecord extends PendingPayment {
  messageCategory: 'Payment' | 'Reversal';
  cashpointId: string;
  clientCardId?: string;
  /** Starts of the till that have found no answer. */
  attemptCount: number;
  /** The cashier has said that nothing was charged, and the terminal says nothing. */
  isDenied?: true;
  /** What the terminal has moved; from here on it needn't be asked. */
  money?: MovedMoney;
  numbers?: BookingNumbers;
}

/** By these a payment is found again on its bill, so that none is booked twice. */
export interface BookingNumbers {
  paymentId: number;
  tipId: number | null;
  /** When the till heard of it. */
  time: string;
}

/** All that a bill needs to know is known. */
export type AnsweredRecord = PendingRecord & Required<Pick<PendingRecord, 'money' | 'numbers'>>;

export interface CardPaymentsState {
  /** There is a record: somebody may have been charged, and no bill has it yet. */
  hasPending: boolean;
  /** The last payments that were booked here, by the moments at which they began. */
  booked: readonly string[];
}

declare module '@/core/store/actions' {
  interface Actions {
    'CardPayments/PENDING': Pick<CardPaymentsState, 'hasPending'>;
    'CardPayments/BOOKED': { startTime: string };
    /** Money that went back to a card for a closed bill. */
    'Payment/REVERSE_REQUEST': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    cardPayments: CardPaymentsState;
  }
}
