import type { KdsOrder, KdsOrderRow, KdsUser, KdsView } from '../types';
import { isNewer, newestFirst } from './order';
import { ORDER_VIEW_STATUS } from './states';

/** A row with what its bill's latest order says of table, client and waiter. */
export interface ExtendedRow extends KdsOrderRow {
  invoice: number;
  vxUserName: string;
  tableNr: string | number;
  clientName: string;
}

/** As the names stand on orders; nothing without a user. */
export const nameOf = (user: KdsUser | null | undefined): string | null =>
  user && (user.firstName || user.lastName) ? `${user.firstName ?? ''}\t${user.lastName ?? ''}` : null;

/** The name that rows must have to be shown; nothing when all are. */
export const wantedName = ({ showAll, currentUser }: KdsView): string | null => (showAll ? null : nameOf(currentUser));

export const isShown = ({ viewStatus }: KdsOrderRow, { showDeleted }: KdsView): boolean =>
  showDeleted === true || viewStatus !== ORDER_VIEW_STATUS.SEEN_AND_REMOVED;

/** The kitchen's last word on a row; before the first one, its coming. */
const lastChange = ({ statusChanged, addedTime }: KdsOrderRow): string => statusChanged || addedTime;

export const sortRows = <R extends KdsOrderRow>(rows: readonly R[], { sortByUpdateTime }: KdsView): R[] =>
  newestFirst(rows, sortByUpdateTime ? lastChange : ({ addedTime }) => addedTime);

/** Orders by their ids; of two with the same id the first. */
export function ordersById(orders: readonly KdsOrder[]): Map<number, KdsOrder> {
  return new Map(orders.toReversed().map((order) => [order.orderId, order]));
}

function latestOfInvoices(orders: readonly KdsOrder[]): Map<number, KdsOrder> {
  const latest = new Map<number, KdsOrder>();
  for (const order of orders) {
    if (!order.invoice) continue;
    const held = latest.get(order.invoice);
    if (!held || isNewer(order.addedTime, held.addedTime)) latest.set(order.invoice, order);
  }
  return latest;
}

/** The rows that the view shows, each with the present table, client and waiter of its bill. */
export function getExtendedOrderRows(
  orders: readonly KdsOrder[],
  rows: readonly KdsOrderRow[],
  view: KdsView,
): ExtendedRow[] {
  const byId = ordersById(orders);
  const latest = latestOfInvoices(orders);
  const name = wantedName(view);
  const extended = rows
    .filter((row) => isShown(row, view))
    .map((row): ExtendedRow => {
      const own = byId.get(row.orderId);
      const { invoice, vxUserName, tableNr, clientName } = latest.get(own?.invoice ?? 0) ?? own ?? {};
      return {
        ...row,
        invoice: invoice ?? 0,
        vxUserName: vxUserName ?? '',
        tableNr: tableNr ?? '',
        clientName: clientName ?? '',
      };
    });
  return sortRows(name === null ? extended : extended.filter(({ vxUserName }) => vxUserName === name), view);
}
