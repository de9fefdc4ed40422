import type { KitchenPrinterNet } from '@/features/config/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { RowKeywords, SumsByCourse } from '../layout/keywords';

/** A row that was taken off may carry the reason. */
export type OrderedRow = InvoiceRow & { deleteComment?: string | null };

export interface KitchenOrder {
  invoice: Invoice;
  rows: readonly OrderedRow[];
  /** The kitchen is to leave it. */
  isCancel: boolean;
}

/** One row on one kitchen printer's ticket, with what the kitchen display and the audit trail want to know of it. */
export interface KitchenTicketRow extends RowKeywords {
  row: OrderedRow;
  /** What the kitchen is told now; below 0 it is taken back. */
  printQuantity: number;
  /** The product's name, also where the row stands below another. */
  kitchenName: string;
  measureUnit: string;
}

/** What one kitchen printer gets of an order. */
export interface KitchenTicket {
  printer: KitchenPrinterNet;
  rows: readonly KitchenTicketRow[];
  sumRows: { showSumBlock: boolean; rowsByCourse: SumsByCourse };
}
