import type { RootState } from '@/core/store/state';
import { defaultInvoiceReceiptLayout } from '../layout/defaults/invoice';
import type { ReceiptLayout } from '../types';

export const INVOICE_LAYOUT = 0;
export const KITCHEN_LAYOUT = 2;

/** Whole numbers come out of a record in their order. */
export const tokensOf = (layout: ReceiptLayout): string[] => Object.values(layout.receiptRows ?? {});

export const layoutOf = (state: RootState, receiptType: number): ReceiptLayout | undefined =>
  state.receipts.list.find((layout) => layout.receiptType === receiptType);

/** The shop's own receipt, or the built-in one. */
export const invoiceLayoutOf = (state: RootState): ReceiptLayout =>
  layoutOf(state, INVOICE_LAYOUT) ?? defaultInvoiceReceiptLayout;
