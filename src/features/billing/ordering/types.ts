import type { InvoiceRow } from '@/features/invoice/types';

/** A row that is about to be put onto a bill; what it doesn't say is as on any new row. */
export type NewRow = Partial<InvoiceRow> & Pick<InvoiceRow, 'invoiceNo' | 'productId'>;

/** Once it has its id, others can hang on it. */
export type NumberedRow = NewRow & Pick<InvoiceRow, 'rowId'>;

export interface AddRowOptions {
  /** No deposit is charged with it. */
  ignoreTare?: boolean;
  /** The price class that the client or the waiter asks for; it counts for deposits too. */
  forcedSalePriceGid?: number | null;
  /** False leaves the last row of before the last one. */
  revokeLastRow?: boolean;
}

/** How many units a deposit is charged for, where the row's own quantity is a weight. */
export type Units = Partial<Pick<InvoiceRow, 'quantity' | 'toLogicPrinter'>>;
