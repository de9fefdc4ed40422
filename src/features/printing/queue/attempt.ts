import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { PlainTranslationKey } from '@/translations/key';
import { MOCK_TEST_COMMAND } from '../layout/tokens';
import { printerName } from '../rules/deviceTexts';
import type { PrintJob } from '../types';
import { acquirePrinter } from './busyPrinters';
import { printerKey } from './printRoute';
import { printComplete, printFailed, printStart } from './reports';

interface Attempt {
  print(): Promise<unknown>;
  /** Milliseconds in which the way to the printer settles, whatever the printer does. */
  longest?: number;
  /** True when another attempt won't help, or would print twice. */
  isLast?(error: Error): boolean;
}

/** A printer without paper takes what it is sent, and says nothing. */
function tellWhatToLookAt({ receipt }: PrintJob): void {
  if (receipt.includes(MOCK_TEST_COMMAND)) showToaster('labels.receipts.testSent', { type: 'success' });
}

/** Prints one paper; nothing happens while another one still comes out of that printer. */
export const attempt =
  (job: PrintJob, { print, longest, isLast }: Attempt): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const { receipt, device } = job;
    const key = printerKey(device);
    const free = acquirePrinter(key, longest);
    if (!free) return;
    dispatch(printStart(key, device, longest));
    try {
      await print();
      dispatch(printComplete(`COMPLETE: ${key}`, receipt, device));
      tellWhatToLookAt(job);
    } catch (error) {
      const { message } = error as Error;
      dispatch(printFailed(`ERROR: ${key} ${message}`, receipt, device, isLast?.(error as Error)));
    } finally {
      free();
    }
  };

/** For a message about one paper: it names paper and printer, and stays until somebody has read it. */
export const aboutPaper = ({ params, device }: PrintJob) =>
  ({
    type: 'error',
    duration: 0,
    subMessage: [params.name, printerName(device)].filter(Boolean).join(' — '),
  }) as const;

/** No attempt would ever succeed: the paper leaves the line, and the user hears why. */
export const refuse =
  (job: PrintJob, text: PlainTranslationKey, reason: string): ThunkAction =>
  (dispatch) => {
    showToaster(text, aboutPaper(job));
    dispatch(printFailed(`ERROR: ${reason}`, job.receipt, job.device, true));
  };
