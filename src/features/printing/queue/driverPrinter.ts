/*
 * Sends a paper, as bytes or as a picture, through the host to a printer's Windows driver, and
 * lists the printers found there. Both kinds share attemptOnDriver, which takes the sending as a
 * callback: it refuses the job off desktop Windows, and otherwise gives the callback to attempt
 * with a time limit and a test for failures that end the retries. The senders reject with the
 * host's own error, because that test reads its text.
 */
import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { isDesktopWindows } from '@/core/platform/platform';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob, PrintTarget } from '../types';
import { aboutPaper, attempt, refuse } from './attempt';
import { printerKey } from './printRoute';
import { receiptBytes } from './receiptBytes';

type HostPrinter = NonNullable<typeof hostApi>['hardware']['printer'];

/** The host ends a failure with one of these when another attempt won't help, or would print twice. */
const FAILURES = {
  DRV_PRINTER_NOT_AVAILABLE: 'labels.hardware.drvPrinterNotAvailable',
  DRV_JOB_MAY_STILL_PRINT: 'labels.hardware.drvJobMayStillPrint',
} as const;
type NoRetryFailure = keyof typeof FAILURES;

/**
 * Looks for a code anywhere in the text, so words that the host puts around it do no harm. Null
 * means that the usual retries apply.
 */
function getDrvNoRetryFailure(error: unknown): NoRetryFailure | null {
  const text = error instanceof Error ? error.message : String(error);
  return (Object.keys(FAILURES) as NoRetryFailure[]).find((code) => text.includes(code)) ?? null;
}

async function ask(what: string, device: PrintTarget, work: (host: HostPrinter) => Promise<boolean>): Promise<void> {
  try {
    // A missing host and an answer of false both become an error without a code, so neither ends
    // the retries by itself.
    if (!hostApi || !(await work(hostApi.hardware.printer))) throw new Error('DRV printer returned failure');
  } catch (error) {
    void addPosLog(`${what} (${device.deviceInfo}) error: ${(error as Error).message}`);
    throw error;
  }
}

const sendReceiptToDrvPrinter = (bytes: Uint8Array, device: PrintTarget): Promise<void> =>
  ask('DRV Printer', device, (host) => host.printToDrvPrinter(bytes, device));

export const sendImageToDrvPrinter = (picture: ReceiptPicture, device: PrintTarget): Promise<void> =>
  ask('DRV Image Printer', device, (host) => {
    const { data: imageBase64, width, height } = picture;
    return host.printImageToDrvPrinter({ imageBase64, device, width, height });
  });

/** The printers that Windows knows; none where it can't be asked. */
export async function listDrvPrinters(): Promise<string[]> {
  try {
    // Without a host the optional chain gives undefined, which becomes an empty list, just as a
    // failed query does.
    return (await hostApi?.hardware.printer.listDrvPrinters()) ?? [];
  } catch (error) {
    void addPosLog(`DRV list printers error: ${(error as Error).message}`);
    return [];
  }
}

/** Windows gives up a paper after 30 seconds. */
const LONGEST = 35_000;

/** One attempt through the printer's Windows driver. */
export const attemptOnDriver =
  (job: PrintJob, print: () => Promise<void>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // Checked before print is called: a refused receipt isn't even turned into bytes, since that
    // happens inside the callback.
    if (!isDesktopWindows()) {
      const reason = `not Windows (${printerKey(job.device)})`;
      return dispatch(refuse(job, 'labels.hardware.drvPrintingWindowsOnly', reason));
    }
    // More than a test: on a known code it also shows the user the message for it, then answers
    // true.
    const isLast = (error: Error): boolean => {
      const failure = getDrvNoRetryFailure(error);
      if (failure) {
        const i18nOptions = { name: job.device.deviceInfo ?? '' };
        showToaster(FAILURES[failure], { ...aboutPaper(job), i18nOptions });
      }
      return !!failure;
    };
    await dispatch(attempt(job, { print, longest: LONGEST, isLast }));
  };

/** Prints through a printer's Windows driver. */
export const printToDrvPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  (dispatch, getState) =>
    dispatch(attemptOnDriver(job, () => sendReceiptToDrvPrinter(receiptBytes(getState(), job), job.device)));
