import type { ApiAnswer, ApiCall } from '@/core/api/types';
import type { Dispatch } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { toaster } from '@/core/toaster/toaster';
import type { Clock } from '@/core/utils/clock';
import { withTimeLimit } from '@/core/utils/timeLimit';
import type { InvoiceSubmitEffect, OfflineEffect, QueuedAction, RequestEffect } from './types';

/** A request that never ends would hold up all that is queued behind it. */
const SEND_TIME_LIMIT = 120_000;
/** Sales wait behind a reload, which comes every half a minute where there is no hub. A later answer is taken in as well. */
const RELOAD_TIME_LIMIT = 10_000;

/** It comes whenever the answer does, while somebody works on: briefly, and not over the sum to pay. */
const SUCCESS = { placement: 'bottom', duration: 1500 } as const;

/** One thing that a data reload fetches. */
export interface ReloadStep {
  isWanted?(state: RootState): boolean;
  load(signal: AbortSignal): ThunkAction<Promise<unknown>>;
}

/** Who carries out what waits in the outbox. Requests must end when the signal says so. */
export interface Senders {
  /** Gives no answer where nothing was left to do. */
  communicate(call: ApiCall): Promise<ApiAnswer<unknown> | undefined>;
  /** Sends a bill as the store holds it now. */
  submitInvoice?(effect: InvoiceSubmitEffect, signal: AbortSignal): ThunkAction<Promise<unknown>>;
  /** True while something can't go yet: others go first, and it stays where it is. */
  isHeldBack?(effect: OfflineEffect, state: RootState): boolean;
  /** Asked before each attempt: true when an earlier one has done it, whose answer got lost. Then nothing is sent. */
  hasArrived?(effect: RequestEffect): ThunkAction<Promise<boolean>>;
  /** In this order. */
  dataReload: readonly ReloadStep[];
}

export interface SendContext {
  dispatch: Dispatch;
  getState(): RootState;
  clock: Clock;
  senders: Senders;
  log(text: string): void;
}

const limited = <T>(
  clock: Clock,
  work: (signal: AbortSignal) => T | Promise<T>,
  milliseconds = SEND_TIME_LIMIT,
): Promise<T> => withTimeLimit(milliseconds, work, clock);

const errorText = (error: unknown): unknown =>
  (error as { response?: { data?: { Message?: unknown } } } | null | undefined)?.response?.data?.Message;

async function sendRequest(entry: QueuedAction, effect: RequestEffect, context: SendContext): Promise<unknown> {
  const { dispatch, senders, clock, log } = context;
  const { url, method, body, toasterMessageSuccess, toasterMessageFail, callback } = effect;
  const getParams = typeof body === 'string' ? body : undefined;
  let answer: ApiAnswer<unknown> | undefined;
  try {
    answer = await limited(clock, async (signal) => {
      if (senders.hasArrived && (await dispatch(senders.hasArrived(effect)))) return undefined;
      const isStatusEnough = !callback;
      return senders.communicate({ url, method, data: body, getParams, options: { signal }, isStatusEnough });
    });
  } catch (error) {
    if (toasterMessageFail && !entry.retries) {
      const text = errorText(error);
      dispatch(
        typeof text === 'string' && text
          ? toaster(text, true, {}, 'error')
          : toaster(toasterMessageFail, false, {}, 'error'),
      );
    }
    throw error;
  }
  // The back office has the write: whatever goes wrong from here on mustn't send it again.
  try {
    if (toasterMessageSuccess) dispatch(toaster(toasterMessageSuccess, false, {}, 'success', SUCCESS));
    if (answer) callback?.(answer.data, effect);
  } catch (error) {
    log(`After sending ${entry.type}: ${error}`);
  }
  return answer;
}

/** Goes on after a failure; how the last one ended is how the reload ended. */
async function reloadData({ dispatch, getState, clock, senders }: SendContext): Promise<unknown> {
  let outcome: () => unknown = () => undefined;
  for (const { isWanted, load } of senders.dataReload) {
    if (isWanted && !isWanted(getState())) continue;
    outcome = await limited(clock, (signal) => dispatch(load(signal)), RELOAD_TIME_LIMIT).then(
      (answer) => () => answer,
      (error) => () => {
        throw error;
      },
    );
  }
  return outcome();
}

/** One attempt. What it gives back is the answer; it rejects with the error. */
export async function send(entry: QueuedAction, context: SendContext): Promise<unknown> {
  const { effect } = entry.meta.offline;
  if ('isDataReload' in effect) return reloadData(context);
  if ('invoiceSubmit' in effect) {
    const { submitInvoice } = context.senders;
    if (!submitInvoice) throw new Error('This till sends no bills');
    return limited(context.clock, (signal) => context.dispatch(submitInvoice(effect, signal)));
  }
  return sendRequest(entry, effect as RequestEffect, context);
}
