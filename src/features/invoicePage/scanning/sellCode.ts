import type { ThunkAction } from '@/core/store/thunk';
import { readScannedBarcode } from '@/features/catalog/operations/scannedBarcode';
import type { ScannedBarcode } from '@/features/catalog/rules/scannedBarcode';
import type { InvoicePageStore } from '../pageContext';

interface SellOptions {
  /** Somebody else says that no product has the code, as the search does of what is typed there. */
  isQuiet?: boolean;
}

/** Sells what a code stands for on the page's bill, or says that no product has it. */
export const sellCode =
  (
    page: InvoicePageStore,
    barcode: string,
    { isQuiet = false }: SellOptions = {},
  ): ThunkAction<ScannedBarcode['type']> =>
  (dispatch) => {
    const { openDialog, addInvoiceRow } = page.getState();
    const scanned = dispatch(readScannedBarcode(barcode));
    if (scanned.type === 'notFound' && !isQuiet) openDialog('productNotFound', { barcode });
    if (scanned.type === 'product') {
      const { productId, quantity, isWeight } = scanned;
      addInvoiceRow(productId, quantity || undefined, undefined, { isWeight });
    }
    return scanned.type;
  };
