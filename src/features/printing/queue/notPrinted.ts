import { showToaster } from '@/core/toaster/toaster';
import type { ToasterOptions } from '@/core/toaster/types';
import { MOCK_TEST_COMMAND } from '../layout/tokens';
import { printerName } from '../rules/deviceTexts';
import type { PrintJob } from '../types';

/** Names a paper that didn't come out, in a message with that id. Without a name it is nothing that they would miss. */
export function tellNotPrinted(
  { receipt, params, device }: PrintJob,
  options: ToasterOptions = {},
): string | undefined {
  if (!params.name) return undefined;
  // Whoever tries a printer is still looking at its settings.
  if (receipt.includes(MOCK_TEST_COMMAND)) return showToaster('labels.receipts.testNotPrinted', { type: 'error' });
  const i18nOptions = { ticket: params.name, printer: printerName(device) };
  return showToaster('labels.receipts.notPrinted', { type: 'error', duration: 0, ...options, i18nOptions });
}

/** Names a paper for another till's printer that the back office hasn't got. It comes out some time: too late to cook by. */
export function tellNotThereYet({ params, device }: PrintJob): string | undefined {
  if (!params.name) return undefined;
  const text = params.ofBill === undefined ? 'labels.receipts.notThereYet' : 'labels.receipts.orderNotThereYet';
  const i18nOptions = { ticket: params.name, pos: device.destinationCashpoint ?? '' };
  return showToaster(text, { type: 'error', duration: 0, i18nOptions });
}
