import { useScannedBarcodeResolver } from '@/features/catalog/useScannedBarcodeResolver';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import type { InvoicePageStore } from '../pageContext';
import type { InvoicePageState } from '../types';

/** A question is open that the scan doesn't answer: it would land on the wrong product, or on a bill that is ending. */
const isAnswering = (page: InvoicePageState): boolean =>
  page.productExtraInfoRequest !== null ||
  page.productNotFoundBarcode !== null ||
  page.paymentCompleteOpen !== null ||
  page.invoiceVoidOpen ||
  page.chooseNextInvoiceModalOpen;

/** What the scanner reads is sold on the page's bill. */
export function useProductScans(page: InvoicePageStore): void {
  const resolve = useScannedBarcodeResolver();
  useBarcodeScanner((code) => {
    const state = page.getState();
    if (isAnswering(state)) return;
    const scanned = resolve(code);
    if (scanned.type === 'notFound') state.setProductNotFoundBarcode(code);
    if (scanned.type !== 'product') return;
    const { productId, quantity, isWeight } = scanned;
    state.addInvoiceRow(productId, quantity || undefined, undefined, { isWeight });
  });
}
