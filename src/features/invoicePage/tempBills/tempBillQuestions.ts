import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import {
  getIpReceiptPrinterCandidates,
  shouldPromptForIpReceiptPrinterSelection,
} from '@/features/printing/rules/printerChoice';
import { selectHasGuestNumbers } from '../guests/selectors';
import { guestOf } from '../rows/rules/rowEntries';

/** What somebody has to say before a temporary bill is printed. */
export interface TempBillQuestions {
  /** Whether to print at all. */
  asksFirst: boolean;
  /** For whom. Once something is paid nobody can say whose money that was. */
  guests: readonly number[];
  /** Where. */
  printers: readonly Device[];
}

export function tempBillQuestions(state: RootState, invoiceNo: number): TempBillQuestions {
  const guests = [...new Set(selectInvoiceRows(state, invoiceNo).map(guestOf))].sort((a, b) => a - b);
  const isPaidInPart = (selectInvoice(state, invoiceNo)?.payments ?? []).length > 0;
  const choosesPrinter = shouldPromptForIpReceiptPrinterSelection(state);
  return {
    asksFirst: setting(state, 'askConfirmationBeforeTempBill').isOn,
    guests: guests.length > 1 && selectHasGuestNumbers(state) && !isPaidInPart ? guests : [],
    printers: choosesPrinter ? getIpReceiptPrinterCandidates(selectDevices(state)) : [],
  };
}

export const mustAskForTempBill = ({ asksFirst, guests, printers }: TempBillQuestions): boolean =>
  asksFirst || guests.length > 0 || printers.length > 0;
