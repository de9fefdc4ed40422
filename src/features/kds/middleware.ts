import { answerStatus } from '@/core/outbox/retries';
import type { QueuedAction } from '@/core/outbox/types';
import type { AnyAction } from '@/core/store/actions';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import { showToaster } from '@/core/toaster/toaster';
import type { KdsSendRecord } from './types';

const THERE_ALREADY = 409;

/** The orders whose last attempt has failed: they have left the outbox. */
function givenUp(action: AnyAction, { offline }: RootState): readonly KdsSendRecord[] {
  if (action.type !== 'Offline/DEFAULT_ROLLBACK' || answerStatus(action.payload) === THERE_ALREADY) return [];
  const sent = action.meta?.offlineAction as QueuedAction | undefined;
  if (sent?.type !== 'SEND_TO_KDS_REQUEST') return [];
  const {
    transaction,
    offline: { effect },
  } = sent.meta;
  const isWaiting = offline.outbox.some(({ meta }) => meta.transaction === transaction);
  return isWaiting || !('body' in effect) ? [] : (effect.body as readonly KdsSendRecord[]);
}

/** Nobody would cook what the back office keeps refusing for the kitchen's display: the waiter has to know. */
export const kitchenDisplayMiddleware: Middleware = onActions((action, next, { getState }) => {
  const result = next(action);
  for (const invoiceNo of new Set(givenUp(action, getState()).map(({ invoice }) => invoice))) {
    showToaster('labels.kds.orderNotShown', { type: 'error', untilRead: true, i18nOptions: { invoiceNo } });
  }
  return result;
});
