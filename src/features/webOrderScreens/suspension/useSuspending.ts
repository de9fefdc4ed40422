import { useState } from 'react';
import { store } from '@/core/store/holder';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { setBulkProductSuspension, setProductSuspension } from '@/features/webOrders/operations/suspensions';
import { endText } from './SuspendedProductRow';

/** What a time is asked for: one product, or all that are ticked. */
export interface Asked {
  productIds: readonly number[];
  isBulk: boolean;
}

export const nameOf = (productId: number): string => store.getState().products.products[productId]?.productName ?? '';

function tellFailure({ productIds, isBulk }: Asked, until: string | null): void {
  if (!until) {
    showToaster('labels.webOrders.configUpdateFailed', { type: 'error' });
    return;
  }
  const productName = isBulk ? '' : nameOf(productIds[0] ?? 0);
  const i18nOptions = { productName, suspendedUntil: endText(until) };
  showToaster('labels.webOrders.suspendProductFailed', { type: 'error', i18nOptions });
}

/** Pauses products, or without a time sells them again; `done` hears of those that the back office has stored. */
export function useSuspending(done: (productIds: readonly number[], until: string | null) => void) {
  const dispatch = useDispatch();
  const [changing, setChanging] = useState<readonly number[]>([]);
  const suspend = async (what: Asked, until: string | null) => {
    const { productIds, isBulk } = what;
    const change =
      isBulk && until ? setBulkProductSuspension(productIds, until) : setProductSuspension(productIds[0] ?? 0, until);
    setChanging((ids) => [...ids, ...productIds]);
    try {
      if (!store.getState().offline.online) throw new Error('Offline');
      await dispatch(change);
      done(productIds, until);
    } catch {
      tellFailure(what, until);
    } finally {
      setChanging((ids) => ids.filter((id) => !productIds.includes(id)));
    }
  };
  return { suspend, changing };
}
