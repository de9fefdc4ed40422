/*
 * Reads the orders for a filter and merges the answer with the orders this till still awaits an
 * acceptance for.
 */
import { useCallback, useMemo } from 'react';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { querySaleOrders } from '../api';
import { listedOrders } from '../rules/listedOrders';
import { selectAwaitedOrders } from '../selectors';
import type { SaleOrder, SaleOrderFilter } from '../types';
import { useReading } from './useReading';

const none: readonly SaleOrder[] = [];

/** The orders that the filter lets through, with those whose acceptance was never answered as new ones. */
export function useSaleOrders(filter: SaleOrderFilter) {
  const read = useCallback(() => {
    // Taken from the store at the moment of reading. If any order is awaited, accepted ones are
    // queried too, even when the filter hides them; `listedOrders` still gets the filter's own
    // choice.
    const isAwaited = selectAwaitedOrders(store.getState()).size > 0;
    return querySaleOrders({ ...filter, showAccepted: filter.showAccepted || isAwaited });
  }, [filter]);
  const { found, status, again } = useReading(read, none);
  // Subscribed, so a change here rebuilds the list without another reading.
  const awaited = useSelector(selectAwaitedOrders);
  const saleOrders = useMemo(
    () => listedOrders(found, awaited, filter.showAccepted),
    [found, awaited, filter.showAccepted],
  );
  return { saleOrders, loading: status === 'reading', hasFailed: status === 'failed', refetchOrders: again };
}
