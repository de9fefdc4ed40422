import type { KdsOrder, KdsOrderRow, KdsStatus, KdsView } from '../types';
import { getExtendedOrderRows, wantedName } from './extendedRows';
import { groupKDSOrderRows } from './mergedRows';
import { ORDER_VIEW_STATUS } from './states';

const countUnseen = (rows: readonly KdsOrderRow[]): number =>
  rows.filter(({ viewStatus }) => viewStatus === ORDER_VIEW_STATUS.UNSEEN).length;

const getNumberOfOrdersRequiringAttention = (rows: readonly KdsOrderRow[] = []): number =>
  countUnseen(groupKDSOrderRows(rows));

/** How many rows nobody has seen, of those that the view shows to its user. */
export function getUserBasedOrdersRequiringAttention(
  orders: readonly KdsOrder[] = [],
  rows: readonly KdsOrderRow[] = [],
  view: KdsView = {},
): number {
  if (wantedName(view) === null) return getNumberOfOrdersRequiringAttention(rows);
  return countUnseen(getExtendedOrderRows(orders, groupKDSOrderRows(rows), view));
}

/** One of `ORDER_STATUS_GROUP`; -1 for a status that the till doesn't know. */
export const getOrderStatusGroup = ({ statusId }: KdsOrderRow, statuses: readonly KdsStatus[]): number =>
  statuses.find((status) => status.statusId === statusId)?.statusGroup ?? -1;
