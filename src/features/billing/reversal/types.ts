import type { InvoicePayment, ServerInvoice } from '@/features/invoice/types';

/** What closed bills are looked for by. */
export interface HistoryQuery {
  /** Days: "2026-12-31". */
  startDate: string;
  endDate: string;
  /** An invoice number, or a product's name, number or barcode. */
  searchWord?: string;
  clientCardId?: number | null;
  transferClientId?: number | null;
  showAllSalePoints?: boolean;
  vxUserId: number;
  /** From 1 on. */
  pageNumber: number;
  pageSize: number;
}

/** One product on a closed bill; `finalPrice` is for all of it. */
export interface SoldProduct {
  rowId: number;
  productName: string;
  quantity: number;
  mainUnit: string;
  finalPrice: number;
}

/** A closed bill as the history shows it. */
export interface Transaction extends ServerInvoice {
  /** The bill that this one gives back; null or missing on a sale. */
  canceledInvNo?: number | null;
  canReturn?: boolean;
  /** The bills that give back something of this one. */
  creditSideInvoices?: number[];
  transferClientName?: string;
  payments: InvoicePayment[];
  data: SoldProduct[];
}

export interface TransactionsPage {
  results: Transaction[];
  currentPage: number;
  hasNext: boolean;
}

/** A row that was given back, and the bill that says so. */
export interface CreditedRow extends Omit<SoldProduct, 'finalPrice'> {
  invoiceNo: number;
  closedDate: string | null;
}

/** Payments that were booked under a wrong type, with the right one. */
export interface PaymentChange {
  payments: { rowId: number; paymentType: number }[];
}
