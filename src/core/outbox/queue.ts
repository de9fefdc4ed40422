import type { ActionMeta } from '@/core/store/actions';
import { isDataReload, isRefusedForGood } from './retries';
import type { InvoiceSubmitEffect, OfflineEffect, QueuedAction, QueueEditEffect } from './types';

const effectOf = (entry: QueuedAction): OfflineEffect => entry.meta.offline.effect;

const submissionOf = (entry: QueuedAction): InvoiceSubmitEffect | null => {
  const effect = effectOf(entry);
  return 'invoiceSubmit' in effect ? effect : null;
};

/** A user's edited text may be anything; what can't be sent changes nothing. */
function withEdited(waiting: (entry: QueuedAction) => boolean, outbox: QueuedAction[], edit: QueueEditEffect) {
  const { transactionId, action } = edit;
  if (!action?.type || !action.meta?.offline?.effect) return outbox;
  const edited = { ...action, meta: { ...action.meta, transaction: transactionId } };
  const isMeant = (entry: QueuedAction) => waiting(entry) && entry.meta.transaction === transactionId;
  return outbox.some(isMeant) ? outbox.map((entry) => (isMeant(entry) ? edited : entry)) : outbox;
}

/**
 * One submission a bill waits at a time: it reads the bill when its turn comes, so it carries every later change. The
 * one under way has read it already and doesn't count.
 */
function withSubmission(waiting: (entry: QueuedAction) => boolean, outbox: QueuedAction[], action: QueuedAction) {
  const submission = submissionOf(action);
  const same = outbox.filter((entry) => waiting(entry) && submissionOf(entry)?.invoiceNo === submission?.invoiceNo);
  if (same.length === 0) return [...outbox, action];
  const [first, ...others] = submission?.headerOnly ? [] : same.filter((entry) => submissionOf(entry)?.headerOnly);
  if (!first) return outbox;
  return outbox.filter((entry) => !others.includes(entry)).map((entry) => (entry === first ? action : entry));
}

/** `sending` is the number of the entry under way: nothing replaces that one. */
export function enqueue(outbox: QueuedAction[], action: QueuedAction, sending: number | null): QueuedAction[] {
  const waiting = (entry: QueuedAction) => entry.meta.transaction !== sending;
  const { effect, urgent } = action.meta.offline;
  if (action.type === 'Support/EDIT_ITEM_IN_QUEUE') return withEdited(waiting, outbox, effect as QueueEditEffect);
  if (isDataReload(action)) return [...outbox.filter((entry) => !waiting(entry) || !isDataReload(entry)), action];
  if (submissionOf(action)) return withSubmission(waiting, outbox, action);
  return urgent ? [action, ...outbox] : [...outbox, action];
}

/** A bill that waits already is to go once more, or support has mended the entry. */
export function isAskedAgain(entry: QueuedAction, { meta }: { meta?: ActionMeta }): boolean {
  const effect = meta?.offline?.effect;
  if (!effect) return false;
  if ('transactionId' in effect) return entry.meta.transaction === effect.transactionId;
  return 'invoiceSubmit' in effect && submissionOf(entry)?.invoiceNo === effect.invoiceNo;
}

/** What ends an attempt: the owner's own action, or one that carries the entry. */
export interface Completion {
  type: string;
  payload?: unknown;
  injectedTransaction?: number;
  meta?: ActionMeta;
}

function completedEntry(outbox: QueuedAction[], { meta, injectedTransaction }: Completion): QueuedAction | undefined {
  const sent = meta?.offlineAction as QueuedAction | undefined;
  if (!sent) return outbox.find((entry) => entry.meta.transaction === injectedTransaction);
  return outbox.find((entry) => entry.meta.transaction === sent.meta.transaction && entry.type === sent.type);
}

/** Takes out what the back office has, or will never take. What failed goes behind the others. */
export function dequeue(outbox: QueuedAction[], completion: Completion): QueuedAction[] {
  const entry = completedEntry(outbox, completion);
  if (!entry) return outbox;
  const others = outbox.filter((other) => other !== entry);
  const retries = entry.retries ?? 0;
  if (completion.meta?.success || isRefusedForGood(entry, completion.payload, retries)) return others;
  return [...others, { ...entry, retries: retries + 1 }];
}
