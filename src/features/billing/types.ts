import type { InvoiceRow } from '@/features/invoice/types';

/** Bills that have left this till, of which only the back office can say whether all is well. */
export interface EndedBillsState {
  /** Closed here and at another till: both may have taken money. */
  closedTwice: readonly number[];
  /** What was ordered here on bills whose void the back office has refused, as they had ended by then. */
  refusedVoids: Readonly<Record<number, readonly InvoiceRow[]>>;
}

declare module '@/core/store/actions' {
  interface Actions {
    'EndedBills/CLOSED_TWICE': { invoiceNo: number };
    'EndedBills/VOID_FAILED': { invoiceNo: number; rows: readonly InvoiceRow[]; payload?: unknown };
    'EndedBills/SETTLED': { invoiceNo: number; question: keyof EndedBillsState };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    endedBills: EndedBillsState;
  }
}
