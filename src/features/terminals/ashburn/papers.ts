import { receiptKeywordReplacements } from '@/features/printing/escpos/commands';
import type { OutputList } from '@/features/printing/layout/tokens';
import { isBraced } from '@/features/printing/layout/tokens';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { printerKey } from '@/features/printing/queue/printRoute';
import { printComplete, printFailed, printStart } from '@/features/printing/queue/reports';
import { askAshburn } from './application';

export const printText = async (text: string): Promise<void> => {
  await askAshburn('print receipt', (application) => application.openPrintTextActivity(text));
};

/** The terminal prints plain text. */
const textOf = (receipt: Readonly<OutputList>): string =>
  receipt.map((element) => (isBraced(element) ? (receiptKeywordReplacements[element] ?? '') : element)).join('');

/** The till's own papers on the terminal's printer. */
export const printOnAshburn: PrintPath =
  ({ receipt, device }) =>
  async (dispatch) => {
    dispatch(printStart(printerKey(device), device));
    try {
      await printText(textOf(receipt));
      dispatch(printComplete('Completed Topwise receipt print', receipt, device));
    } catch {
      dispatch(printFailed('Completed Topwise receipt print', receipt, device));
    }
  };
