import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import type { KitchenPrinterNet } from '@/features/config/types';

const told = perStore(() => new Set<string>());

/**
 * No printer can be reached for a part of an order. The rows stay untold, so each time the bill is sent would say so
 * again: the waiter hears it once.
 */
export function tellUnreachable(invoiceNo: number, ticket: string, printer: KitchenPrinterNet): void {
  const name = printer.kitchenPrinterName || String(printer.kitchenPrinterId);
  void addPosErrorLog(`KitchenPrinterActions => ${ticket}: no printer for kitchen printer "${name}" can be reached`);
  const key = `${invoiceNo}:${printer.kitchenPrinterId}`;
  if (told().has(key)) return;
  told().add(key);
  showToaster('labels.receipts.orderNotPrinted', {
    type: 'error',
    untilRead: true,
    i18nOptions: { ticket, printer: name },
  });
}
