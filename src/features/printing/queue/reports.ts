import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import type { OutputList } from '../layout/tokens';
import { describeDevice } from '../rules/deviceTexts';
import { findJob, isLastAttempt } from '../rules/jobs';
import type { PrintJob, PrintTarget } from '../types';
import { tellNotPrinted } from './notPrinted';
import { tellThatItRests } from './tickets';

/**
 * What each way to a printer tells of an attempt: that it began, and then once how it ended. Whoever gives up reports it;
 * a job of which nobody says anything would be handed over for ever.
 */

/** Milliseconds after which a print that never reports back no longer keeps its printer from the next paper. */
const LONGEST_PRINT = 6000;

export function printStart(printer: string, device: PrintTarget, longest = LONGEST_PRINT) {
  const now = Date.now();
  return {
    type: 'PRINT_START',
    printer,
    device,
    time: actionTime(now),
    until: actionTime(now + longest),
  } as const;
}

export const printComplete = (printer: string, receipt: Readonly<OutputList>, device: PrintTarget) =>
  ({ type: 'PRINT_DONE', printer, receipt, device }) as const;

/**
 * The paper is tried again, unless it was the last attempt: then the user hears which one didn't come out. `removeReceipt`
 * makes it the last one, of which the user has heard already.
 */
export const printFailed =
  (errorMsg: string, receipt: Readonly<OutputList>, device: PrintTarget, removeReceipt = false): ThunkAction =>
  (dispatch, getState) => {
    const job = findJob(getState().printers.jobs, receipt, device);
    dispatch({ type: 'PRINT_FAILED', errorMsg, receipt, device, removeReceipt });
    void addPosLog(`Print failed: ${errorMsg}`);
    if (!job || !(removeReceipt || isLastAttempt(job))) return;
    void addPosLog(
      `Removing receipt from PrinterQueue after ${job.retryCount + 1} retries. Printer=${describeDevice(device)}`,
    );
    // Whatever they have heard, an order waits for somebody to send it again.
    if (job.params.ofBill !== undefined) dispatch(tellThatItRests(job));
    else if (!removeReceipt) tellNotPrinted(job);
  };

/** No further attempt is made, and the user hears which paper didn't come out. */
export const giveUp =
  (job: PrintJob, reason: string): ThunkAction =>
  (dispatch) => {
    dispatch(printFailed(`ERROR: ${reason}`, job.receipt, job.device, true));
    if (job.params.ofBill === undefined) tellNotPrinted(job);
  };
