import type { RowContent, ServerInvoice } from '@/features/invoice/types';

/** The numbers that this till gives out by itself, online and offline alike. Null: none given yet. */
export interface CountersState {
  /** The next bill's number. */
  invoiceNo: number | null;
  /** The next row's id. */
  invoiceRowId: number | null;
  /** The next payment's id. */
  paymentId: number | null;
  /** The last number called out to guests without a table: a prefix and three digits. */
  queueNo: string;
  lastQueueNoReset: string | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Counters/REQUEST_LOAD_INITIAL': object;
    'Counters/SUCCESS_LOAD_INITIAL': { data: { invoiceNo: number } };
    'Counters/FAIL_LOAD_INITIAL': object;
    'Counters/INVOICE_INCREMENT': object;
    'Counters/INVOICE_DECREMENT': object;
    'Counters/INCREMENT_ROW_ID_COUNTER': { incrementBy: number };
    'Counters/SET_ROW_ID_COUNTER': { invoiceRowId: number };
    'Counters/INCREMENT_PAYMENT_ID_COUNTER': object;
    'Counters/SET_PAYMENT_ID_COUNTER': { paymentId: number };
    /** Further on than the till's own storage says. */
    'Counters/GO_ON_AT': { numbers: Partial<Pick<CountersState, 'invoiceNo' | 'invoiceRowId' | 'paymentId'>> };
    /** The back office has these: none of their numbers is given out again. */
    'Counters/GO_BEHIND': { invoices: readonly ServerInvoice[]; rows: readonly RowContent[] };
    'Counters/SET_QUEUE_COUNTER': { data: string };
    'Counters/SET_QUEUE_COUNTER_RESET_TIME': { data: string };
    /** The last shift number that the back office knows of this cashpoint. */
    SHIFT_COUNTER: { data: number };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    counters: CountersState;
  }
}
