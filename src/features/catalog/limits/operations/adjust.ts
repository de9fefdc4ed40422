import type { RootState } from '@/core/store/state';
import type {} from '../types';

/** Tells the back office what was sold (a negative change) or came back, as soon as it can be reached. */
export function postAdjustOffline(productId: number, quantityChange: number) {
  const payload = { productId, quantityChange };
  const effect = { method: 'POST', url: 'ProductQuantityLimits/Adjust', body: payload };
  return { type: 'POST_PRODUCT_QUANTITY_LIMIT_ADJUST', payload, meta: { offline: { effect } } } as const;
}

/** The back office hasn't heard yet what this till sold of a product: its count is too high. */
export const hasPendingAdjust = ({ offline }: RootState, productId: number): boolean =>
  offline.outbox.some(
    (entry) => entry.type === 'POST_PRODUCT_QUANTITY_LIMIT_ADJUST' && entry.payload.productId === productId,
  );
