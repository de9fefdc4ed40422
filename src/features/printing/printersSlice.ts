import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import { printerKey } from './queue/printRoute';
import { findJob, isLastAttempt } from './rules/jobs';
import type { PrintersState, PrintJob, PrintTarget } from './types';

const initial: PrintersState = { error: '', printing: false, jobs: [], lastPrintTime: null, busyPrinters: {} };

/** Milliseconds after which a print that never reported back no longer keeps its printer from the next paper. */
const LONGEST_PRINT = 6000;

const withBusy = (state: PrintersState, busyPrinters: PrintersState['busyPrinters']): PrintersState =>
  withFields(state, { busyPrinters, printing: Object.keys(busyPrinters).length > 0 });

const freed = (state: PrintersState, device: PrintTarget): PrintersState =>
  withBusy(state, removeKeys(state.busyPrinters, [printerKey(device)]));

const staleAt = ({ busyPrinters }: PrintersState, time: string): string[] =>
  Object.keys(busyPrinters).filter((key) => Date.parse(time) - Date.parse(busyPrinters[key] ?? '') >= LONGEST_PRINT);

const without = (jobs: readonly PrintJob[], gone: PrintJob | undefined): readonly PrintJob[] =>
  gone ? jobs.filter((job) => job !== gone) : jobs;

/** The jobs outlast a reload of the back office's data: what the kitchen was to get, the back office can't send again. */
export const printersReducer = createReducer<PrintersState>(initial, {
  'Printing/ADD_TO_PRINTER_QUEUE': (state, { receipt, device, params, time }) => {
    const awake = withBusy(state, removeKeys(state.busyPrinters, staleAt(state, time)));
    if (receipt.length === 0) return awake;
    return { ...awake, jobs: [...awake.jobs, { receipt, device, params, retryCount: 0 }] };
  },
  PRINT_START: (state, { device, time }) =>
    withFields(withBusy(state, { ...state.busyPrinters, [printerKey(device)]: time }), { lastPrintTime: time }),
  PRINT_DONE: (state, { receipt, device }) => {
    const { jobs } = state;
    return withFields(freed(state, device), { jobs: without(jobs, findJob(jobs, receipt, device)) });
  },
  PRINT_FAILED: (state, { receipt, device, removeReceipt }) => {
    const failed = findJob(state.jobs, receipt, device);
    const others = without(state.jobs, failed);
    const isOver = !failed || removeReceipt || isLastAttempt(failed);
    const jobs = isOver ? others : [...others, { ...failed, retryCount: failed.retryCount + 1 }];
    return withFields(freed(state, device), { jobs });
  },
});
