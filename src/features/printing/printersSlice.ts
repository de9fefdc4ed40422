import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import { printerKey } from './queue/printRoute';
import { billsOf, findJob, isLastAttempt, isOfSameOrder, opensDrawer } from './rules/jobs';
import type { PrintersState, PrintJob, PrintTarget } from './types';

const initial: PrintersState = {
  error: '',
  printing: false,
  jobs: [],
  lastPrintTime: null,
  busyPrinters: {},
  papersAwaitedUntil: 0,
  takenOver: [],
};

/** Papers that the back office holds for longer than so many others are none. */
const REMEMBERED = 200;

const withBusy = (state: PrintersState, busyPrinters: PrintersState['busyPrinters']): PrintersState =>
  withFields(state, { busyPrinters, printing: Object.keys(busyPrinters).length > 0 });

const freed = (state: PrintersState, device: PrintTarget): PrintersState =>
  withBusy(state, removeKeys(state.busyPrinters, [printerKey(device)]));

const staleAt = ({ busyPrinters }: PrintersState, time: string): string[] =>
  Object.keys(busyPrinters).filter((key) => Date.parse(time) >= Date.parse(busyPrinters[key] ?? ''));

const without = (jobs: readonly PrintJob[], gone: readonly (PrintJob | undefined)[]): readonly PrintJob[] =>
  jobs.filter((job) => !gone.includes(job));

const awake = (job: PrintJob, device = job.device): PrintJob => ({ ...job, device, retryCount: 0, rests: undefined });

/**
 * What takes back a dish that has gone to another bill names the bill of its order, too: at another till's printer nobody
 * knows where that went.
 */
function withBillsOfOrder(jobs: readonly PrintJob[], added: PrintJob): PrintJob {
  if (!added.params.takesBack) return added;
  const order = jobs.filter((job) => isOfSameOrder(job, added));
  const [ofBill, ...alsoOf] = new Set([added, ...order].flatMap(billsOf));
  return { ...added, params: { ...added.params, ofBill, alsoOf } };
}

/** A dish that is taken back must have been ordered before, or it is cooked by the ticket that comes behind. */
const withThoseBefore = (jobs: readonly PrintJob[], added: PrintJob): readonly PrintJob[] =>
  added.params.takesBack ? jobs.map((job) => (job.rests && isOfSameOrder(job, added) ? awake(job) : job)) : jobs;

function inItsPlace(jobs: readonly PrintJob[], added: PrintJob): readonly PrintJob[] {
  const { fromOtherPos, takesBack } = added.params;
  const isMeantToFollow = (job: PrintJob) => !!job.params.takesBack && isOfSameOrder(job, added);
  const at = fromOtherPos && !takesBack ? jobs.findIndex(isMeantToFollow) : -1;
  return at < 0 ? [...jobs, added] : jobs.toSpliced(at, 0, added);
}

/** Only tickets for the kitchen are kept, together with those that take back what they order. */
function givenUp(jobs: readonly PrintJob[], failed: PrintJob): readonly PrintJob[] {
  if (failed.params.ofBill === undefined) return without(jobs, [failed]);
  const rests = (job: PrintJob) => job === failed || (job.params.takesBack && isOfSameOrder(job, failed));
  return jobs.map((job) => (rests(job) ? { ...job, rests: true } : job));
}

type Bills = readonly number[];

/** Says anew to which bills the waiting tickets of one belong. */
function withBills(state: PrintersState, invoiceNo: number, billsNow: (bills: Bills) => Bills): PrintersState {
  const isOfBill = (job: PrintJob) => billsOf(job).includes(invoiceNo);
  if (!state.jobs.some(isOfBill)) return state;
  const jobs = state.jobs.map((job) => {
    if (!isOfBill(job)) return job;
    const [ofBill, ...alsoOf] = billsNow(billsOf(job));
    return { ...job, params: { ...job.params, ofBill, alsoOf } };
  });
  return withFields(state, { jobs });
}

/** The jobs outlast a reload of the back office's data: what the kitchen was to get, the back office can't send again. */
export const printersReducer = createReducer<PrintersState>(initial, {
  'Printing/ADD_TO_PRINTER_QUEUE': (state, { receipt, device, params, time }) => {
    const now = withBusy(state, removeKeys(state.busyPrinters, staleAt(state, time)));
    if (receipt.length === 0) return now;
    const job = withBillsOfOrder(now.jobs, { receipt, device, params, retryCount: 0 });
    return { ...now, jobs: inItsPlace(withThoseBefore(now.jobs, job), job) };
  },
  PRINT_START: (state, { device, time, until }) =>
    withFields(withBusy(state, { ...state.busyPrinters, [printerKey(device)]: until }), { lastPrintTime: time }),
  PRINT_DONE: (state, { receipt, device }) => {
    const { jobs } = state;
    return withFields(freed(state, device), { jobs: without(jobs, [findJob(jobs, receipt, device)]) });
  },
  /** It keeps its place: an order mustn't come out behind its own cancellation. */
  PRINT_FAILED: (state, { receipt, device, removeReceipt }) => {
    const now = freed(state, device);
    const failed = findJob(now.jobs, receipt, device);
    if (!failed) return now;
    if (removeReceipt || isLastAttempt(failed)) return withFields(now, { jobs: givenUp(now.jobs, failed) });
    const again = { ...failed, retryCount: failed.retryCount + 1 };
    return withFields(now, { jobs: now.jobs.map((job) => (job === failed ? again : job)) });
  },
  'Printing/SEND_TICKETS_AGAIN': (state, { tickets }) => {
    const again = (job: PrintJob): PrintJob => {
      const found = tickets.find(({ ticket }) => ticket === job);
      return found ? awake({ ...job, receipt: found.receipt }, found.printer) : job;
    };
    return withFields(state, { jobs: state.jobs.map(again) });
  },
  'Printing/GO_ON_AFTER_RESTART': ({ interrupted = [], ...state }, { heading }) => {
    const doubtful = interrupted.map((key) => state.jobs.find((job) => !job.rests && printerKey(job.device) === key));
    const jobs = state.jobs
      .filter((job) => !opensDrawer(job))
      .map((job) =>
        job.params.ofBill !== undefined && doubtful.includes(job)
          ? { ...job, receipt: [...heading, ...job.receipt] }
          : job,
      );
    return { ...state, jobs };
  },
  'Printing/AWAIT_PAPERS': (state, { until }) => withFields(state, { papersAwaitedUntil: until }),
  'Printing/TAKE_OVER': (state, { paper }) =>
    withFields(state, { takenOver: [...state.takenOver, paper].slice(-REMEMBERED) }),
  'Printing/FORGET_TICKETS': (state, { tickets }) => withFields(state, { jobs: without(state.jobs, tickets) }),
  'Printing/ORDER_WENT_ON': (state, { from, to }) =>
    withBills(state, from, (bills) => [...bills.filter((each) => each !== to), to]),
  'Invoice/RENUMBER': (state, { invoiceNo, newInvoiceNo }) =>
    withBills(state, invoiceNo, (bills) => bills.map((each) => (each === invoiceNo ? newInvoiceNo : each))),
});
