import { givenUp } from '@/core/outbox/givenUp';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import { showToaster } from '@/core/toaster/toaster';
import type { KdsSendRecord } from './types';

/** Nobody would cook what the back office keeps refusing for the kitchen's display: the waiter has to know. */
export const kitchenDisplayMiddleware: Middleware = onActions((action, next, { getState }) => {
  const result = next(action);
  const refused = givenUp(action, getState());
  const effect = refused?.type === 'SEND_TO_KDS_REQUEST' ? refused.meta.offline.effect : {};
  const orders = 'body' in effect ? (effect.body as readonly KdsSendRecord[]) : [];
  for (const invoiceNo of new Set(orders.map(({ invoice }) => invoice))) {
    showToaster('labels.kds.orderNotShown', { type: 'error', untilRead: true, i18nOptions: { invoiceNo } });
  }
  return result;
});
