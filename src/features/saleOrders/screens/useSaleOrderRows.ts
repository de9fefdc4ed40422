import { useCallback } from 'react';
import { readSaleOrder } from '../api';
import type { SaleOrderContent } from '../types';
import { useReading } from './useReading';

const nothing: SaleOrderContent & { orderId: number | null } = {
  orderId: null,
  rows: [],
  hasProhibitedProducts: false,
};

/** What the order is made of; never what the one before it was made of. */
export function useSaleOrderRows(orderId: number) {
  const read = useCallback(async () => ({ orderId, ...(await readSaleOrder(orderId)) }), [orderId]);
  const { found, status, again } = useReading(read, nothing);
  const { rows, hasProhibitedProducts } = found.orderId === orderId ? found : nothing;
  return {
    rows,
    hasProhibitedProducts,
    loading: status === 'reading',
    hasFailed: status === 'failed',
    refetchRows: again,
  };
}
