import type { InvoiceRow } from '@/features/invoice/types';
import type { InvoiceSummary, WebOrder } from '../types';

type SentRow = InvoiceRow & { productName?: string | null };

function summaryOf({ invoiceWithRows }: WebOrder): InvoiceSummary | undefined {
  if (!invoiceWithRows) return undefined;
  const { invoiceNo, invoiceSum = 0, paid = 0, feature = '', invoiceRows } = invoiceWithRows;
  const rows = ((invoiceRows ?? []) as SentRow[]).map((row) => ({
    rowId: row.rowId,
    masterRowId: row.masterRowId ?? 0,
    plannedPrice: row.plannedPrice,
    discountPrice: row.discountPrice ?? row.plannedPrice,
    productId: row.productId,
    productName: row.productName ?? '',
    quantity: row.quantity,
    specialWishes: row.specialWish ?? [],
  }));
  return { invoice: invoiceNo, invoiceSum, paid, feature, rows };
}

/** The order with a summary of its bill, as far as the back office sent either. */
export function withInvoiceSummary(order: WebOrder): WebOrder {
  const invoiceDto = order.invoiceDto ?? summaryOf(order);
  return invoiceDto && invoiceDto !== order.invoiceDto ? { ...order, invoiceDto } : order;
}
