import type { InvoiceRow } from '@/features/invoice/types';

/** Bills that have left this till, of which only the back office can say whether all is well. */
export interface EndedBillsState {
  /** Closed here and at another till: both may have taken money. */
  closedTwice: readonly number[];
  /** New rows that went out with a bill that is void here: another till may have been paid for it without them. */
  sentWithVoid: Readonly<Record<number, readonly InvoiceRow[]>>;
}

declare module '@/core/store/actions' {
  interface Actions {
    'EndedBills/CLOSED_TWICE': { invoiceNo: number };
    /** Before they leave. */
    'EndedBills/SENDING_WITH_VOID': { invoiceNo: number; rows: readonly InvoiceRow[] };
    'EndedBills/SETTLED': { invoiceNo: number; question: keyof EndedBillsState };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    endedBills: EndedBillsState;
  }
}
