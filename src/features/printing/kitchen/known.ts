import type { RootState } from '@/core/store/state';
import { roundQuantity } from '@/core/utils/numbers';
import { selectProduct } from '@/features/catalog/selectors';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { selectAwaitsAcceptance, selectOrderUnderway } from '@/features/webOrders/selectors';
import { getRelevantKitchenPrinters } from './relevantPrinters';

/** How many of a row the kitchen was asked for. Of an order from the web that is just being accepted it has yet to hear. */
export function toldOf(state: RootState, { invoiceNo, rowId, quantity, toLogicPrinter }: InvoiceRow): number {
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
    !selectAwaitsAcceptance(state, row.invoiceNo) &&
    getRelevantKitchenPrinters(product, products.productPrinters, config.printersConfig).length > 0
  );
}
