import { givenUp } from '@/core/outbox/givenUp';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';

/** The client has paid, and the back office keeps refusing to put the money on the card: somebody has to settle that. */
export const topUpsMiddleware: Middleware = onActions((action, next, { getState }) => {
  const result = next(action);
  const refused = givenUp(action, getState());
  if (refused?.type !== 'POST_CLIENT_CARD_INCREASE_BALANCE') return result;
  const { effect } = refused.meta.offline;
  if (!('body' in effect)) return result;
  // What an earlier version queued names the card in its address alone.
  const card = refused.card || (effect.url.split('/')[1] ?? '');
  const i18nOptions = { card, amount: moneyText((effect.body as { amount: number }).amount) };
  showToaster('labels.clients.topUpRefused', { type: 'error', untilRead: true, i18nOptions });
  return result;
});
