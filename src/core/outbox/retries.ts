import type { QueuedAction } from './types';

const DELAYS = [1000, 5000, 10_000, 30_000];

/** Nothing when no answer came: then the write may or may not have arrived. */
export const answerStatus = (error: unknown): number | undefined =>
  (error as { response?: { status?: number } } | null | undefined)?.response?.status;

/** What isn't worth sending any more after so many failures, though the back office may take it some day. */
const stale = new Map<string, (retries: number, status?: number) => boolean>([
  ['Invoice/SEND_INVOICE_TO_SHARED_SPACE_REQUEST', (retries) => retries >= 4],
  ['SEND_TO_KDS_REQUEST', (retries, status) => status === 500 && retries > 1],
  ['SEND_MEAL_COURSE', (retries) => retries > 4],
]);

/** What has become of bills and of money. Given up, the back office would never know of it. */
const HAS_HAPPENED = new Set<string>([
  'Invoice/ADD_TO_QUEUE',
  'Invoice/VOID_INVOICE_REQUEST',
  'CLOSE_INVOICES_AFTER_MERGE',
  'Payment/CANCEL_PAYMENT_REQUEST',
  'InvoiceRow/REMOVE_FROM_ENDED_REQUEST',
  'Payment/REVERSE_REQUEST',
]);

/** The next attempt looks first whether the last one has arrived: just after a lost answer it may still be under way. */
const IS_LOOKED_UP = new Set<string>(['POST_CLIENT_CARD_INCREASE_BALANCE', 'Payment/REVERSE_REQUEST']);

/** The only one of these that may come too late: whoever sends it finds that out, and says so by a conflict. */
const VOID = 'Invoice/VOID_INVOICE_REQUEST';

const E_MAIL: string = 'Invoice/SEND_INVOICE_TO_EMAIL_REQUEST';

/** What the back office says of a client's card that is blocked or gone: whoever took money for it has to hear of that. */
const ofItsCard = (entry: QueuedAction, status: number | undefined): boolean =>
  entry.type === 'POST_CLIENT_CARD_INCREASE_BALANCE' && (status === 403 || status === 404);

/** Of what is looked up, the next look tells more than a conflict, which may be about anything. */
export const isThereAlready = (entry: QueuedAction, error: unknown): boolean =>
  answerStatus(error) === 409 && !IS_LOOKED_UP.has(entry.type);

export const isDataReload = (entry: QueuedAction): boolean => 'isDataReload' in entry.meta.offline.effect;

export function isRefusedForGood(entry: QueuedAction, error: unknown, badRequests: number): boolean {
  const status = answerStatus(error);
  if (HAS_HAPPENED.has(entry.type)) return status === 409 && entry.type === VOID;
  if (isThereAlready(entry, error)) return true;
  // With an error inside, also an answer of success is a refusal.
  const isRefused = status === 400 || status === 409 || status === 200 || ofItsCard(entry, status);
  if (isRefused && badRequests > 1) return true;
  if (isDataReload(entry)) return status !== undefined;
  return stale.get(entry.type)?.(entry.retries ?? 0, status) ?? false;
}

/** It goes on being refused, and others needn't wait for it. */
export function isKeptAllTheSame(entry: QueuedAction, error: unknown): boolean {
  const status = answerStatus(error) ?? 500;
  // Without a login nothing else goes either.
  return HAS_HAPPENED.has(entry.type) && status < 500 && status !== 401;
}

/** True ends the attempt: the entry makes room for others. Else it is tried again after a wait. */
export function discard(error: unknown, entry: QueuedAction, outbox: QueuedAction[], retryCount: number): boolean {
  if (!error || entry.type === E_MAIL || isDataReload(entry)) return true;
  if (!entry.retries || outbox.some((other) => !other.retries)) return true;
  return isRefusedForGood(entry, error, retryCount);
}

export function retryDelay(entry: QueuedAction, retryCount: number): number {
  const step = Math.max(entry.retries ?? 0, retryCount);
  return DELAYS[Math.min(step, DELAYS.length - 1)] ?? 0;
}

/**
 * What never waits for its turn again would go round without a pause, once it is alone in the outbox. All else goes at once
 * the first time.
 */
export const needsPause = (entry: QueuedAction): boolean =>
  entry.type === E_MAIL || isDataReload(entry) || IS_LOOKED_UP.has(entry.type);

export interface Attempts {
  /** When the entry was last tried; those of an earlier start count as long ago. */
  triedAt(entry: QueuedAction): number;
  isPaused(entry: QueuedAction): boolean;
}

/** The first that never failed; else the one whose last try is longest ago, so that none holds up the others. */
export function peek(outbox: QueuedAction[], attempts: Attempts): QueuedAction | undefined {
  let next: QueuedAction | undefined;
  for (const entry of outbox) {
    if (attempts.isPaused(entry)) continue;
    if (!entry.retries) return entry;
    if (!next || attempts.triedAt(entry) < attempts.triedAt(next)) next = entry;
  }
  return next;
}
