import { dequal } from 'dequal';
import type { OutputList } from '../layout/tokens';
import { MOCK_TEST_COMMAND } from '../layout/tokens';
import { printerKey } from '../queue/printRoute';
import type { PrintJob, PrintTarget } from '../types';

const ATTEMPTS = 5;

/** What was printed is known by itself and its printer: copies are equal, and the first of them is meant. */
export const findJob = (
  jobs: readonly PrintJob[],
  receipt: Readonly<OutputList>,
  device: PrintTarget,
): PrintJob | undefined => jobs.find((job) => !job.rests && dequal(job.receipt, receipt) && dequal(job.device, device));

/** The bills on which what the ticket orders may stand. */
export const billsOf = ({ params: { ofBill, alsoOf = [] } }: PrintJob): readonly number[] =>
  ofBill === undefined ? [] : [ofBill, ...alsoOf];

/** Both tell one kitchen printer what to make for one bill. */
export const isOfSameOrder = (a: PrintJob, b: PrintJob): boolean =>
  billsOf(a).some((invoiceNo) => billsOf(b).includes(invoiceNo)) && printerKey(a.device) === printerKey(b.device);

/** It comes out now or not at all. */
export const isTriedOnce = ({ receipt, params }: PrintJob): boolean =>
  !!params.noRetry || receipt.includes(MOCK_TEST_COMMAND);

/** It brings no paper, but opens the cash drawer: some minutes later nobody stands there any more. */
export const opensDrawer = ({ params }: PrintJob): boolean => !!params.forceHex;

/** Whether a failure is the end of it, or it is tried again. */
export const isLastAttempt = (job: PrintJob): boolean => isTriedOnce(job) || job.retryCount >= ATTEMPTS - 1;
