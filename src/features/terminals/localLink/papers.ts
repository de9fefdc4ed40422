import type { ThunkAction } from '@/core/store/thunk';
import { PAYNT_PAX_LOCAL_LINK } from '@/features/devices/rules/models';
import type { Device } from '@/features/devices/types';
import { printPaperOf } from '../papers';
import { askLink, linkOf } from './link';
import type { PayntReceipt } from './receipts';
import { convertPayntPaxReceiptToEscPos } from './receipts';

/** Prints what the terminal gave on that terminal. */
async function sendPayntPaxReceiptToTerminal(device: Device, receipt: PayntReceipt): Promise<void> {
  const address = linkOf(device);
  const query = { tid: address.tid };
  await askLink(address, { method: 'POST', operation: 'print', query, body: { data: receipt } });
}

/** The same, where the shop wants it. */
export const printPayntReceipt = (receipt: PayntReceipt, device: Device): ThunkAction<Promise<void>> =>
  printPaperOf({
    isOwn: ({ deviceId }) => deviceId === PAYNT_PAX_LOCAL_LINK,
    layout: () => convertPayntPaxReceiptToEscPos(receipt),
    printThere: () => sendPayntPaxReceiptToTerminal(device, receipt),
  });

/** Has the terminal print what it has taken since the last such report. */
export const printTransactionsReport =
  (device: Device): ThunkAction<Promise<void>> =>
  async () => {
    const address = linkOf(device);
    const query = { tid: address.tid, disablePrinting: false, reportType: 'ZReport' };
    await askLink(address, { method: 'POST', operation: 'report', query });
  };
