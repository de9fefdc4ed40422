import { connectionAvailable } from '@/core/platform/network';
import type { Store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster } from '@/core/toaster/toaster';
import type { Clock, TimerId } from '@/core/utils/clock';
import { groupBy } from '@/core/utils/lists';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { deviceFacts } from '@/features/devices/facts';
import { LINE_FEED } from '../layout/tokens';
import { printed } from '../operations/slip';
import { isOnItsWay } from '../otherPos/send';
import { isTriedOnce, opensDrawer } from '../rules/jobs';
import type { PrintJob } from '../types';
import { tellNotPrinted, tellNotThereYet } from './notPrinted';
import type { PrintRoute } from './printRoute';
import { isLocalPrint, printerKey, printRoute } from './printRoute';
import { printFailed } from './reports';
import { tellThatItRests } from './tickets';

/** Makes one attempt, and reports how it ended. */
export type PrintPath = (job: PrintJob) => ThunkAction<Promise<unknown>>;
export type PrintPaths = Readonly<Partial<Record<PrintRoute, PrintPath>>>;

/** Between two papers of one printer somebody may have to tear the first one off. */
const PAUSE = 2000;
const PAUSE_FOR_PICTURE = 3000;
const PAUSE_WITHOUT_CUT = 5000;

/**
 * Longer with each failure: two tills that print on one printer at the same pace would meet there each time, and the
 * papers of one of them would never come out.
 */
const OUT_OF_STEP = 300;

function pauseAfter({ device, retryCount }: PrintJob, route: PrintRoute): number {
  if (deviceFacts(device.deviceId)?.hasNoCutter && !device.isKitchenReceipt) return PAUSE_WITHOUT_CUT;
  return (route === 'picture' ? PAUSE_FOR_PICTURE : PAUSE) + retryCount * OUT_OF_STEP;
}

/** As long as a printer that is off is tried: then the user hears of it. */
const LONGEST_OUTAGE = 10_000;

/** A disk that takes longer keeps no cook from the orders. */
const DISK_LIMIT = 1000;

const isForOtherPos = (job: PrintJob): boolean => printRoute(job) === 'otherCashpoint';

/** A pulse for the cash drawer is no paper that could come out of turn: nobody waits with it for a printer that fails. */
const nextOf = (line: readonly PrintJob[]): PrintJob | undefined =>
  (line[0]?.retryCount && line.find(({ params }) => params.noRetry)) || line[0];

/**
 * Brings the waiting papers to their printers. Each printer has a line of its own: one that is off, out of paper or hung
 * holds up nobody else's. Within a line the papers keep their order, or a dish would be cooked after it was taken back.
 */
export function startPrintQueue({ getState, dispatch, subscribe, saved }: Store, paths: PrintPaths, clock: Clock) {
  const pauses = new Map<string, { last: PrintJob; timer: TimerId }>();
  /** Papers that nobody tries to print, each with what takes back that the user hears of it. */
  const withoutNetwork = new Map<PrintJob, () => void>();
  let soon: TimerId | null = null;

  /** A pulse that has opened the cash drawer leaves nothing to tear off: the guest's receipt follows at once. */
  function isPausing(key: string): boolean {
    const last = pauses.get(key)?.last;
    if (!last || !opensDrawer(last)) return !!last;
    return getState().printers.jobs.some(({ receipt }) => receipt === last.receipt);
  }

  /** After a power cut the till still knows of what people hold in their hands: no other bill gets the number on it. */
  const printOnceKept =
    (path: PrintPath, job: PrintJob): ThunkAction<Promise<unknown>> =>
    async (dispatch) => {
      await withTimeLimit(DISK_LIMIT, () => saved?.(), clock).catch(() => {});
      return dispatch(path(job));
    };

  function print(job: PrintJob, key: string): void {
    const route = printRoute(job);
    const goOn = (): void => {
      pauses.delete(key);
      handOver();
    };
    clock.clearTimeout(pauses.get(key)?.timer ?? null);
    pauses.set(key, { last: job, timer: clock.setTimeout(goOn, pauseAfter(job, route)) });
    withoutNetwork.get(job)?.();
    withoutNetwork.delete(job);
    const path = paths[route];
    const fail = (reason: string) => dispatch(printFailed(`ERROR: ${reason}`, job.receipt, job.device));
    // A paper that can't even be turned into bytes would be handed over for ever.
    if (path) dispatch(printOnceKept(path, job)).catch((error) => fail(`${key} gave up with ${error}`));
    else fail(`no ${route} printing on this till`);
  }

  /** What another till is to print waits while the back office doesn't have it, or the paper before it. */
  function isReachable(job: PrintJob): boolean {
    if (isForOtherPos(job)) return !isOnItsWay(getState(), job.device);
    return isLocalPrint(job.device) || connectionAvailable(`http://${job.device.ip}/`);
  }

  /** It comes out when the till has a network again; until then nobody would know why nothing does. */
  function awaitNetwork(job: PrintJob): void {
    const isNowOrNever = (isTriedOnce(job) || opensDrawer(job)) && !isForOtherPos(job);
    if (isNowOrNever) dispatch(printFailed('ERROR: no network', job.receipt, job.device, opensDrawer(job)));
    else if (!withoutNetwork.has(job)) {
      const timer = clock.setTimeout(() => {
        withoutNetwork.delete(job);
        const tell = isForOtherPos(job) ? tellNotThereYet : tellNotPrinted;
        const message = isReachable(job) ? undefined : tell(job);
        if (message) withoutNetwork.set(job, () => dispatch(clearToaster(message)));
      }, LONGEST_OUTAGE);
      withoutNetwork.set(job, () => clock.clearTimeout(timer));
    }
  }

  /** Where other tills print, too, one of them may have sent the order that it cancels. */
  function comesTooEarly({ params }: PrintJob): boolean {
    const { takenOver, papersAwaitedUntil } = getState().printers;
    return !!params.takesBack && takenOver.length > 0 && clock.now() < papersAwaitedUntil;
  }

  function handOver(): void {
    const waiting = getState().printers.jobs.filter(({ rests }) => !rests);
    for (const [job, takeBack] of withoutNetwork) {
      if (waiting.includes(job)) continue;
      takeBack();
      withoutNetwork.delete(job);
    }
    for (const [key, line] of groupBy(waiting, ({ device }) => printerKey(device))) {
      const next = nextOf(line);
      const isFree = !isPausing(key) && !getState().printers.busyPrinters[key];
      if (next && isFree && isReachable(next) && !comesTooEarly(next)) print(next, key);
      for (const job of line) if (!isReachable(job)) awaitNetwork(job);
    }
  }

  /** Not within the press that ordered the paper. */
  function wake(): void {
    if (soon !== null || (getState().printers.jobs.length === 0 && withoutNetwork.size === 0)) return;
    soon = clock.setTimeout(() => {
      soon = null;
      handOver();
    }, 0);
  }

  if (getState().printers.interrupted) {
    const text = printed('labels.receipts.maybeThereAlready');
    dispatch({ type: 'Printing/GO_ON_AFTER_RESTART', heading: ['{HFontB}', text, '{Font}', LINE_FEED] });
  }
  for (const job of getState().printers.jobs) if (job.rests) dispatch(tellThatItRests(job));
  const unsubscribe = subscribe(wake);
  wake();
  return {
    wake,
    /** What waits stays in line for the next one to log in. */
    stop(): void {
      unsubscribe();
      clock.clearTimeout(soon);
      for (const { timer } of pauses.values()) clock.clearTimeout(timer);
      for (const takeBack of withoutNetwork.values()) takeBack();
    },
  };
}
