import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import { PLAIN } from '@/features/printing/layout/defaults/lines';
import { ReceiptBuilder } from '@/features/printing/layout/ReceiptBuilder';
import type { OutputList } from '@/features/printing/layout/tokens';
import { printTerminalReceipt } from '@/features/printing/operations/terminalReceipt';
import { getPrinterWithDriverFromState } from '@/features/printing/rules/printerChoice';

interface TerminalPrinting {
  /** Whether that printer is the one in the terminal. */
  isOwn: (printer: Device) => boolean;
  /** For the shop's receipt printer. */
  layout: () => OutputList;
  /** On the terminal's own printer. */
  printThere: () => Promise<unknown>;
}

/** Prints what a terminal gave where the shop wants such papers; without a receipt printer on the terminal itself. */
export const printPaperOf =
  ({ isOwn, layout, printThere }: TerminalPrinting): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const choice = getPrinterWithDriverFromState(getState(), true);
    if (!choice || isOwn(choice.printer)) await printThere();
    else dispatch(printTerminalReceipt(new ReceiptBuilder([...PLAIN, ...layout()], [], {}, choice.driver).build()));
  };
