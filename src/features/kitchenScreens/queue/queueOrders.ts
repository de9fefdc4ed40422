import { getOrderStatusGroup } from '@/features/kds/rules/attention';
import { isNewer } from '@/features/kds/rules/order';
import { ORDER_STATUS_GROUP } from '@/features/kds/rules/states';
import type { KdsOrderRow, KdsState, KdsStatus } from '@/features/kds/types';

const { NEW, IN_PROCESS, ON_HOLD, READY, REFUSED, CANCELED } = ORDER_STATUS_GROUP;
const MINUTE = 60_000;

export interface QueueOrder {
  headerId: number;
  rows: readonly KdsOrderRow[];
  queueNumber: string;
}

export interface QueueOrders {
  inProgress: readonly QueueOrder[];
  readyForPickup: readonly QueueOrder[];
}

/** The orders that guests wait for. A ready one leaves the wall after some minutes, also when nobody hands it over. */
export function queueOrders(
  { kdsOrders, kdsOrderRows, statuses }: Pick<KdsState, 'kdsOrders' | 'kdsOrderRows' | 'statuses'>,
  minutes: number,
  now: number,
): QueueOrders {
  const inProgress: QueueOrder[] = [];
  const readyForPickup: QueueOrder[] = [];
  for (const { orderId, queueNumber } of kdsOrders) {
    const rows = kdsOrderRows.filter((row) => row.orderId === orderId);
    if (!queueNumber || queueNumber === '0' || rows.length === 0) continue;
    const order = { headerId: orderId, rows, queueNumber };
    const groups = rows.map((row) => getOrderStatusGroup(row, statuses));
    if (groups.some((group) => group === NEW || group === IN_PROCESS || group === ON_HOLD)) {
      inProgress.push(order);
      continue;
    }
    const isReady = groups.includes(READY) && groups.every((group) => [-1, READY, REFUSED, CANCELED].includes(group));
    const changes = rows.flatMap(({ statusChanged }) => statusChanged || []);
    const last = changes.reduce<string | null>((latest, time) => (isNewer(time, latest) ? time : latest), null);
    if (isReady && (!last || now - Date.parse(last) <= minutes * MINUTE)) readyForPickup.push(order);
  }
  return { inProgress, readyForPickup };
}

/** The shop's first status of that kind; nothing when it has none. */
export const statusOf = (statuses: readonly KdsStatus[], group: number): number | undefined =>
  statuses
    .filter(({ statusGroup }) => statusGroup === group)
    .map(({ statusId }) => statusId)
    .sort((a, b) => a - b)[0];

/** A dish that was called off stays so, whatever becomes of its order. */
export const changeable = (rows: readonly KdsOrderRow[], statuses: readonly KdsStatus[]): KdsOrderRow[] =>
  rows.filter((row) => ![CANCELED, REFUSED].includes(getOrderStatusGroup(row, statuses) as never));
