import type { ActionMeta, AnyAction } from '@/core/store/actions';
import type { Middleware } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import type { Clock, TimerId } from '@/core/utils/clock';
import { isAskedAgain } from './queue';
import type { Attempts } from './retries';
import { answerStatus, discard, isKeptAllTheSame, needsPause, peek, retryDelay } from './retries';
import type { SendContext, Senders } from './send';
import { send } from './send';
import type { QueuedAction } from './types';

const PAUSE = 5000;
const LONGEST_REST = 300_000;
const EXPECTED_STATUSES = new Set([undefined, 200, 400, 401, 403, 409]);

export interface OutboxSurroundings {
  clock: Clock;
  senders: Senders;
  /** Is anybody there who may send? What was queued by one cashpoint never goes out for another. */
  maySend(state: RootState): boolean;
  /** Settles when the state of this moment is on the disk. */
  saved(): Promise<void>;
  log(text: string): void;
  /** For developers: what the back office should never have answered. */
  report(text: string): void;
}

export interface Outbox {
  /** The last one before the reducers. */
  middleware: Middleware;
  /** The page is gone: nothing more is sent, and what is under way ends unseen. */
  stop(): void;
}

/** Sends what is queued, one at a time, and nothing before the disk knows of it. */
export function createOutbox(surroundings: OutboxSurroundings): Outbox {
  const { clock, senders, maySend, saved, log, report } = surroundings;
  const triedAt = new Map<number, number>();
  const paused = new Map<number, TimerId>();
  /** How long what keeps being refused has rested last. */
  const rests = new Map<number, number>();
  let context: SendContext;
  let retryTimer: TimerId | null = null;
  /** What is under way; a reset of the outbox lets go of it. */
  let attempt: object | null = null;
  let preparing = false;
  let evenOffline = false;
  let stopped = false;

  const attempts: Attempts = {
    triedAt: ({ meta }) => triedAt.get(meta.transaction) ?? Number.NEGATIVE_INFINITY,
    isPaused: ({ meta: { transaction, offline } }) =>
      paused.has(transaction) || !!senders.isHeldBack?.(offline.effect, context.getState()),
  };

  function nextEntry(): QueuedAction | undefined {
    const state = context.getState();
    const { outbox, online, busy, retryScheduled } = state.offline;
    if (stopped || busy || outbox.length === 0 || !maySend(state)) return undefined;
    return evenOffline || (online && !retryScheduled) ? peek(outbox, attempts) : undefined;
  }

  /**
   * Killed between the sending and the writing, a till would forget the bill and give its number out again. All else may
   * go on changing: on a slow disk there may be no moment in which everything is written.
   */
  async function untilStored(): Promise<(entry: QueuedAction) => boolean> {
    const { outbox } = context.getState().offline;
    try {
      await saved();
      return (entry) => outbox.includes(entry);
    } catch (error) {
      // With a broken disk the back office is the only place where the sale is safe.
      log(`Sending what could not be stored: ${error}`);
      return () => true;
    }
  }

  async function sendNext(): Promise<void> {
    let entry: QueuedAction | undefined;
    let isStored: (entry: QueuedAction) => boolean;
    do {
      preparing = true;
      isStored = await untilStored();
      preparing = false;
      entry = nextEntry();
    } while (entry && !isStored(entry));
    evenOffline = false;
    if (entry) await sendEntry(entry);
  }

  function wake(): void {
    if (preparing) return;
    if (nextEntry()) sendNext().catch((error) => log(`The outbox failed: ${error}`));
    else evenOffline = false;
  }

  async function sendEntry(entry: QueuedAction): Promise<void> {
    const { dispatch } = context;
    const { transaction } = entry.meta;
    const mine = {};
    attempt = mine;
    triedAt.set(transaction, clock.now());
    const isMine = () => attempt === mine && !stopped;
    try {
      dispatch({ type: 'Offline/BUSY', payload: { busy: true, transaction } });
      const settle = await send(entry, context).then(
        (answer) => () => succeed(entry, answer),
        (error) => () => fail(entry, error),
      );
      if (isMine()) settle();
    } finally {
      if (isMine()) dispatch({ type: 'Offline/BUSY', payload: { busy: false } });
    }
  }

  /** Whatever its owner makes of it, the attempt is over: the entry leaves the outbox or goes behind the others. */
  function complete(entry: QueuedAction, success: boolean, payload: unknown): void {
    const { commit, rollback } = entry.meta.offline;
    const own = success ? commit : rollback;
    const fallback = { type: success ? 'Offline/DEFAULT_COMMIT' : 'Offline/DEFAULT_ROLLBACK' } as const;
    const meta: ActionMeta = { ...(own?.meta as ActionMeta | undefined), completed: true, success };
    if (!own) meta.offlineAction = entry;
    try {
      context.dispatch({ ...(own ?? fallback), payload, meta } as AnyAction as { type: 'Offline/DEFAULT_COMMIT' });
    } catch (error) {
      log(`Completing ${entry.type} failed: ${error}`);
      context.dispatch({ type: 'Offline/ERROR', payload, meta: { completed: true, success, offlineAction: entry } });
    }
  }

  function succeed(entry: QueuedAction, answer: unknown): void {
    triedAt.delete(entry.meta.transaction);
    rests.delete(entry.meta.transaction);
    complete(entry, true, answer);
  }

  function fail(entry: QueuedAction, error: unknown): void {
    const { outbox, retryCount } = context.getState().offline;
    reportUnexpected(entry, error);
    // What can't go now is no reason to come back to this one without a wait.
    const ready = outbox.filter((other) => !attempts.isPaused(other));
    if (!discard(error, entry, ready, retryCount)) {
      if (isKeptAllTheSame(entry, error)) rest(entry.meta.transaction);
      else context.dispatch({ type: 'Offline/SCHEDULE_RETRY', payload: { delay: retryDelay(entry, retryCount) } });
      return;
    }
    if (needsPause(entry)) pause(entry.meta.transaction);
    complete(entry, false, error);
  }

  /** The timer alone ends it: by the clock on the wall, which may be put back, it could still last when nobody looks again. */
  function pause(transaction: number, milliseconds = PAUSE): void {
    const goOn = (): void => {
      paused.delete(transaction);
      wake();
    };
    paused.set(transaction, clock.setTimeout(goOn, milliseconds));
  }

  /** By itself, and longer each time: a few of these would keep an order from the kitchen for minutes, and fill the log. */
  function rest(transaction: number): void {
    const time = Math.min(2 * (rests.get(transaction) ?? PAUSE), LONGEST_REST);
    rests.set(transaction, time);
    pause(transaction, time);
  }

  /** Somebody wants these to go now. A dialog that asks again after each failure has to wait a little all the same. */
  function endRests(isMeant: (entry: QueuedAction) => boolean): void {
    for (const entry of context.getState().offline.outbox) {
      const { transaction } = entry.meta;
      const timer = rests.has(transaction) && paused.get(transaction);
      if (!timer || !isMeant(entry)) continue;
      clock.clearTimeout(timer);
      paused.delete(transaction);
      const left = PAUSE - (clock.now() - attempts.triedAt(entry));
      if (left > 0) pause(transaction, Math.min(left, PAUSE));
    }
  }

  function reportUnexpected(entry: QueuedAction, error: unknown): void {
    const status = answerStatus(error);
    if (EXPECTED_STATUSES.has(status)) return;
    const { message, code } = error as { message?: string; code?: string };
    report(
      `API Error, response status=${status}, ACTION_TYPE=${entry.type} , Error: ${JSON.stringify({ message, code })}`,
    );
  }

  const endWait = (): void => {
    clock.clearTimeout(retryTimer);
    retryTimer = null;
  };

  function react(action: AnyAction): void {
    if (action.meta?.offline) endRests((entry) => isAskedAgain(entry, action));
    if (action.type === 'Offline/SCHEDULE_RETRY') {
      endWait();
      const again = () => context.dispatch({ type: 'Offline/COMPLETE_RETRY' });
      retryTimer = clock.setTimeout(again, action.payload.delay);
    } else if (action.type === 'Offline/COMPLETE_RETRY') {
      endWait();
    } else if (action.type === 'Offline/RESET_STATE') {
      endWait();
      attempt = null;
      triedAt.clear();
      for (const timer of paused.values()) clock.clearTimeout(timer);
      paused.clear();
      rests.clear();
    } else if (action.type === 'Offline/SEND') {
      endRests(() => true);
      evenOffline = !context.getState().offline.busy;
    }
    wake();
  }

  return {
    middleware: ({ dispatch, getState }) => {
      context = { dispatch, getState, clock, senders, log };
      return (next) => (action) => {
        const result = next(action);
        if (typeof action !== 'function' && !stopped) react(action);
        return result;
      };
    },
    stop() {
      stopped = true;
      endWait();
    },
  };
}
