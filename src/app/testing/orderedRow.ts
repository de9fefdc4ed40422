import type { InvoiceRow } from '@/features/invoice/types';

/** One piece at 8.00 for the first guest, as a waiter has just ordered it. */
export const orderedRow = (invoiceNo: number, productId: number, fields: Partial<InvoiceRow> = {}) => ({
  invoiceNo,
  productId,
  quantity: 1,
  toLogicPrinter: 1,
  clientId: 1,
  rowStatus: 1,
  vxUserId: 11,
  plannedPrice: 8,
  discountPrice: 8,
  vat: 24,
  priceClass: 1,
  ...fields,
});
