import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import type { Invoice } from '@/features/invoice/types';
import {
  getIpReceiptPrinterCandidates,
  shouldPromptForIpReceiptPrinterSelection,
} from '@/features/printing/rules/printerChoice';

/** When a bill that was paid prints its receipt. */
const PrintCheckMode = { always: 0, printFromThreshold: 1, printOnRepeatReceipt: 2 } as const;

export interface ReceiptChoice {
  printCheckInt: number;
  invoiceSumOverThreshold: boolean;
  /** Without being asked. */
  isAutomatic: boolean;
  /** The bill is small: the guest may want a receipt or not. */
  isOffered: boolean;
  /** The printers among which somebody has to choose; none when there is nothing to choose. */
  printers: readonly Device[];
}

const noPrinters: readonly Device[] = [];

export function receiptChoice(state: RootState, { invoiceSum }: Pick<Invoice, 'invoiceSum'>): ReceiptChoice {
  const { mode, threshold } = setting(state, 'printCheck');
  const { always, printFromThreshold, printOnRepeatReceipt } = PrintCheckMode;
  const isKnown = mode === printFromThreshold || mode === printOnRepeatReceipt;
  const printCheckInt = isKnown ? mode : always;
  const invoiceSumOverThreshold = threshold <= invoiceSum;
  const hasThreshold = printCheckInt === printFromThreshold;
  return {
    printCheckInt,
    invoiceSumOverThreshold,
    isAutomatic: printCheckInt === always || (hasThreshold && invoiceSumOverThreshold),
    isOffered: hasThreshold && !invoiceSumOverThreshold,
    printers: shouldPromptForIpReceiptPrinterSelection(state)
      ? getIpReceiptPrinterCandidates(selectDevices(state))
      : noPrinters,
  };
}
