import { useMemo, useState } from 'react';
import { useNow } from '@/components/time/useNow';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { groupBy } from '@/core/utils/lists';
import { useSetting } from '@/features/config/useSetting';
import { updateKDSRowStatusBulk } from '@/features/kds/operations/rowStatuses';
import type { KdsOrderRow } from '@/features/kds/types';
import type { QueueOrder } from './queueOrders';
import { changeable, queueOrders, statusOf } from './queueOrders';

const DEFAULT_MINUTES = 10;

const presentRows = (rows: readonly KdsOrderRow[]): KdsOrderRow[] =>
  store
    .getState()
    .kds.kdsOrderRows.filter((row) =>
      rows.some(({ orderId, rowId }) => orderId === row.orderId && rowId === row.rowId),
    );

async function change(status: number, rows: readonly KdsOrderRow[]): Promise<void> {
  if (rows.length === 0) return;
  const references = rows.map(({ orderId, rowId }) => ({ orderId, rowId }));
  try {
    await store.dispatch(updateKDSRowStatusBulk({ status, rows: references }));
  } catch (error) {
    void addPosErrorLog(`The kitchen's rows stay as they were: ${messageOf(error)}`);
  }
}

/** The queue on the wall, and the last press on it, which can be taken back. */
export function useQueue() {
  const now = useNow();
  const kds = useSelector((state) => state.kds);
  const minutes = useSetting('orderThresholdMin') || DEFAULT_MINUTES;
  const orders = useMemo(() => queueOrders(kds, minutes, now), [kds, minutes, now]);
  const [before, remember] = useState<readonly KdsOrderRow[]>([]);
  return {
    ...orders,
    isLoading: kds.loadingData,
    /** Nothing where the shop has no such status. */
    markAs(group: number): ((order: QueueOrder) => void) | undefined {
      const status = statusOf(kds.statuses, group);
      if (status === undefined) return undefined;
      return ({ rows }) => {
        const changed = changeable(rows, kds.statuses);
        remember(changed);
        void change(status, changed);
      };
    },
    /** Each dish gets its own former status back, but for one that was called off meanwhile. */
    undo:
      before.length === 0
        ? undefined
        : () => {
            const still = changeable(presentRows(before), kds.statuses);
            const known = before.filter(({ orderId, rowId }) =>
              still.some((row) => row.orderId === orderId && row.rowId === rowId),
            );
            for (const [status, rows] of groupBy(known, ({ statusId }) => statusId)) void change(status, rows);
            remember([]);
          },
  };
}
