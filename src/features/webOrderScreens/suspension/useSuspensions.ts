import { useCallback, useEffect, useMemo, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { getSuspendedProducts } from '@/features/webOrders/operations/suspensions';
import type { ProductSuspension } from '@/features/webOrders/types';

export type Suspensions = ReadonlyMap<number, ProductSuspension>;

/** What guests can't order now; null until the back office has said so for the first time. */
export function useSuspensions(isOpen: boolean) {
  const isOnline = useSelector((state) => state.offline.online);
  const [suspensions, setSuspensions] = useState<Suspensions | null>(null);
  const reads = useMemo(latest, []);
  const read = useCallback(async () => {
    const isLatest = reads();
    try {
      const found = await getSuspendedProducts();
      if (isLatest()) setSuspensions(new Map(found.map((each) => [each.productId, each])));
    } catch (error) {
      // What was known still holds: an empty list would show paused products as on sale.
      void addPosErrorLog(`Paused products not read: ${error}`);
    }
  }, [reads]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever opens the view wants to see it as it is now
  useEffect(() => {
    if (isOnline) void read();
  }, [isOnline, isOpen, read]);
  /** Shows at once what the back office has just stored. */
  const note = useCallback(
    (productIds: readonly number[], suspendedUntil: string | null) => {
      // A list that was on its way meanwhile may not know of it yet.
      reads();
      setSuspensions((held) => {
        const changed = new Map(held);
        for (const productId of productIds) {
          if (suspendedUntil) changed.set(productId, { productId, suspendedUntil });
          else changed.delete(productId);
        }
        return changed;
      });
      void read();
    },
    [reads, read],
  );
  return { suspensions, note };
}
