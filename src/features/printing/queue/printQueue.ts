import { addPosLog } from '@/core/log/appLogger';
import { connectionAvailable } from '@/core/platform/network';
import type { Store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { Clock, TimerId } from '@/core/utils/clock';
import { deviceFacts } from '@/features/devices/facts';
import type { PrintJob } from '../types';
import type { PrintRoute } from './printRoute';
import { isLocalPrint, printerKey, printRoute } from './printRoute';
import { printFailed } from './reports';

/** Makes one attempt, and reports how it ended. */
export type PrintPath = (job: PrintJob) => ThunkAction<Promise<unknown>>;
export type PrintPaths = Readonly<Partial<Record<PrintRoute, PrintPath>>>;

/** Between two papers of one printer somebody may have to tear the first one off. */
const PAUSE = 2000;
const PAUSE_FOR_PICTURE = 3000;
const PAUSE_WITHOUT_CUT = 5000;

function pauseAfter({ device }: PrintJob, route: PrintRoute): number {
  if (deviceFacts(device.deviceId)?.hasNoCutter && !device.isKitchenReceipt) return PAUSE_WITHOUT_CUT;
  return route === 'picture' ? PAUSE_FOR_PICTURE : PAUSE;
}

const isReachable = ({ device }: PrintJob): boolean =>
  isLocalPrint(device) || connectionAvailable(`http://${device.ip}/`);

/**
 * Brings the waiting papers to their printers. Each printer has a line of its own: one that is off, out of paper or hung
 * holds up nobody else's.
 */
export function startPrintQueue({ getState, dispatch, subscribe }: Store, paths: PrintPaths, clock: Clock) {
  const resting = new Map<string, { last: PrintJob; timer: TimerId }>();
  let soon: TimerId | null = null;

  /** A pulse that has opened the cash drawer leaves nothing to tear off: the guest's receipt follows at once. */
  function isResting(key: string): boolean {
    const last = resting.get(key)?.last;
    if (!last?.params.forceHex) return !!last;
    return getState().printers.jobs.some(({ receipt }) => receipt === last.receipt);
  }

  function print(job: PrintJob, key: string): void {
    const route = printRoute(job);
    const rest = (): void => {
      resting.delete(key);
      handOver();
    };
    clock.clearTimeout(resting.get(key)?.timer ?? null);
    resting.set(key, { last: job, timer: clock.setTimeout(rest, pauseAfter(job, route)) });
    const path = paths[route];
    if (path) dispatch(path(job)).catch((error) => addPosLog(`PrinterQueue: ${key} gave up with ${error}`));
    else dispatch(printFailed(`ERROR: no ${route} printing on this till`, job.receipt, job.device));
  }

  function handOver(): void {
    const { jobs } = getState().printers;
    const seen = new Set<string>();
    for (const job of jobs) {
      const key = printerKey(job.device);
      const isFirst = !seen.has(key);
      seen.add(key);
      const isFree = !isResting(key) && !getState().printers.busyPrinters[key];
      if (isFirst && isFree && isReachable(job)) print(job, key);
    }
  }

  /** Not within the press that ordered the paper. */
  function wake(): void {
    if (soon !== null || getState().printers.jobs.length === 0) return;
    soon = clock.setTimeout(() => {
      soon = null;
      handOver();
    }, 0);
  }

  const unsubscribe = subscribe(wake);
  wake();
  return {
    wake,
    /** What waits stays in line for the next one to log in. */
    stop(): void {
      unsubscribe();
      clock.clearTimeout(soon);
      for (const { timer } of resting.values()) clock.clearTimeout(timer);
    },
  };
}
