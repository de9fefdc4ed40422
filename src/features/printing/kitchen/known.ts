import type { RootState } from '@/core/store/state';
import { roundQuantity } from '@/core/utils/numbers';
import { selectProduct } from '@/features/catalog/selectors';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { isOrdered } from '@/features/webOrders/rules/orderedRows';
import { selectIsUnaccepted, selectOrderUnderway } from '@/features/webOrders/selectors';
import { getRelevantKitchenPrinters } from './relevantPrinters';

/** How many of a row the kitchen was asked for. An order from the web is on its bill before anybody accepts or declines it. */
export function toldOf(state: RootState, row: InvoiceRow): number {
  const { invoiceNo, rowId, quantity, toLogicPrinter } = row;
  if (selectIsUnaccepted(state, invoiceNo) && isOrdered(row, selectInvoiceRows(state, invoiceNo))) return 0;
  const underway = selectOrderUnderway(state, invoiceNo)[rowId] ?? 0;
  return roundQuantity(quantity - (toLogicPrinter ?? 0) - underway);
}

/** Someone has the order for it, from this till or another; its ticket may still be on the way. */
export function isAtKitchen(state: RootState, row: InvoiceRow): boolean {
  const { products, config } = state;
  const product = selectProduct(state, row.productId);
  return (
    toldOf(state, row) !== 0 &&
    !isDeletedForFiscal(row.rowStatus) &&
    getRelevantKitchenPrinters(product, products.productPrinters, config.printersConfig).length > 0
  );
}
