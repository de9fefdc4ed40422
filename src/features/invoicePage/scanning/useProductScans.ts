import { store } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { isScannedIntoAmount } from '@/features/devices/readers/scannedAmount';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { readsScans } from '@/features/payment/offeredTypes';
import { selectIsCharging } from '@/features/payment/selectors';
import { invoiceDialogs } from '../dialogs';
import type { InvoicePageStore } from '../pageContext';
import { sellCode } from './sellCode';

/** Quick fingers look like a scanner: a manager's password or a sum of money is no barcode. */
function typedInto(code: string): 'nothing' | 'search' | 'field' {
  const field = document.activeElement;
  if (isScannedIntoAmount(code)) return 'nothing';
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return 'nothing';
  return field.enterKeyHint === 'search' ? 'search' : 'field';
}

/** What the scanner reads is sold on the page's bill, unless `takePass` knows it for the card of a client. */
export function useProductScans(page: InvoicePageStore, takePass: (code: string) => boolean): void {
  useBarcodeScanner((code) => {
    const state = page.getState();
    const target = typedInto(code);
    const { getState } = store;
    const isReadElsewhere = readsScans(getState()) || state.dialogs.some(({ name }) => invoiceDialogs[name].readsScans);
    if (target === 'field' || isReadElsewhere) return;
    if (target === 'nothing' && takePass(code)) return;
    // What is charged now is the bill as it stands.
    if (selectIsCharging(getState()) || !state.dialogs.every(({ name }) => invoiceDialogs[name].takesScans)) {
      // Whoever scans one thing after the other doesn't look at the screen, and would leave this one out.
      showToaster('labels.invoice.scanIgnored', { type: 'error', i18nOptions: { barcode: code } });
      return;
    }
    const outcome = store.dispatch(sellCode(page, code, { isSearched: target === 'search' }));
    if (outcome === 'product') state.setSearchDrawerOpen(false);
  });
}
