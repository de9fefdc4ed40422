import { useCallback, useEffect, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import type { PlainTranslationKey } from '@/translations/key';
import {
  bulkAddOrUpdateProductQuantityLimits,
  bulkDeleteProductQuantityLimits,
  loadProductQuantityLimits,
} from './operations/limits';

/** Says what failed; the limits stay as they were. */
async function tellFailure(work: () => Promise<unknown>, message: PlainTranslationKey): Promise<void> {
  try {
    // The back office may also answer that it has removed nothing.
    if ((await work()) !== false) return;
  } catch (error) {
    void addPosErrorLog(`Quantity limits: ${error}`);
  }
  showToaster(message, { type: 'error' });
}

/** How many of each limited product are left, loaded when the till can ask, and the ways to change that. */
export function useProductQuantityLimits() {
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const limits = useSelector((state) => state.products.quantityLimits);
  const isLoading = useSelector((state) => state.products.quantityLimitsLoading);
  const [hasFailed, setFailed] = useState(false);
  const loadLimits = useCallback(async () => {
    try {
      await dispatch(loadProductQuantityLimits());
      setFailed(false);
    } catch (error) {
      void addPosErrorLog(`Quantity limits were not loaded: ${error}`);
      setFailed(true);
    }
  }, [dispatch]);
  useEffect(() => {
    if (isOnline) void loadLimits();
  }, [isOnline, loadLimits]);
  return {
    limits,
    isLoading,
    hasFailed,
    isOnline,
    loadLimits,
    updateBulkLimits: (productIds: readonly number[], quantity: number) =>
      tellFailure(
        () => dispatch(bulkAddOrUpdateProductQuantityLimits(productIds, quantity)),
        'labels.productQuantityLimits.setLimitFailed',
      ),
    removeBulkLimits: (productIds: readonly number[]) =>
      tellFailure(
        () => dispatch(bulkDeleteProductQuantityLimits(productIds)),
        'labels.productQuantityLimits.removeLimitFailed',
      ),
  };
}
