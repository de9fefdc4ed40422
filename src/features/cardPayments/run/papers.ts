import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { setting } from '@/features/config/settings';
import type { Device } from '@/features/devices/types';
import { shouldPrintMerchantReceipt } from '@/features/payment/selectors';
import type { TerminalPaper, TerminalPapers } from '@/features/terminals/cardTerminal';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { showRun } from './state';

/** The next guest doesn't wait for a paper. */
const LONGEST = 30_000;

/** Prints what a terminal gave. The money has moved: a paper that doesn't come out is only told. */
const printPaper =
  (paper: TerminalPaper, device: Device, copy: 'merchant' | 'customer'): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const print = cardTerminal(device.deviceId)?.print;
    if (!print) return;
    try {
      await withTimeLimit(LONGEST, () => dispatch(print(paper, device, copy)));
    } catch (error) {
      void addPosErrorLog(`Payment ${copy} receipt print failed: ${messageOf(error)}`);
      if (messageOf(error)) showToaster(messageOf(error), { type: 'error', disableTranslate: true });
    }
  };

/** Whether the guest gets the receipt of the terminal: always, when the guest wants it, or never. */
const CustomerCopy = { always: 0, asked: 1 } as const;

/** The guest's copy, as the shop wants it. Where somebody is asked, nobody is any more once `gone` fires. */
const offerCustomerPaper =
  (paper: TerminalPaper, device: Device, gone?: AbortSignal): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const mode = setting(getState(), 'EMV_PRINTCLIENTRECEIPT');
    if (mode === CustomerCopy.always) await dispatch(printPaper(paper, device, 'customer'));
    if (mode !== CustomerCopy.asked || gone?.aborted) return;
    const isWanted = await new Promise<boolean>((answer) => {
      gone?.addEventListener('abort', () => answer(false));
      showRun({ status: '', paperQuestion: { answer } });
    });
    showRun({ paperQuestion: null });
    if (isWanted) await dispatch(printPaper(paper, device, 'customer'));
  };

interface Occasion {
  /** The shop may do without its copies of payments; of money that goes back it always has one. */
  isReversal?: boolean;
  /** Nobody is there any more to be asked. */
  gone?: AbortSignal | undefined;
}

/** After the money was booked, or refused: the shop's copy, then the guest's. */
export const printPapers =
  (
    { merchantPaper, customerPaper }: TerminalPapers,
    device: Device,
    { isReversal = false, gone }: Occasion = {},
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (cardTerminal(device.deviceId)?.hasPrinter?.(getState()) === false) return;
    if (merchantPaper && (isReversal || shouldPrintMerchantReceipt(getState()))) {
      showRun({ status: 'labels.transaction.printingMerchantReceipt' });
      await dispatch(printPaper(merchantPaper, device, 'merchant'));
    }
    if (!customerPaper) return;
    showRun({ status: 'labels.transaction.printingClientReceipt' });
    await dispatch(offerCustomerPaper(customerPaper, device, gone));
  };
