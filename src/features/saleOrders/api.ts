import { communicate } from '@/core/api/communicate';
import { statusOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import type { SaleOrder, SaleOrderContent, SaleOrderFilter } from './types';

export function querySaleOrders(filter: SaleOrderFilter): Promise<readonly SaleOrder[]> {
  const { periodStart: start, periodEnd: end, periodType: type, salePointId, showAccepted } = filter;
  const data = { period: { start, end, type }, salePointId, showAccepted };
  return withTimeLimit(ANSWER_TIME_LIMIT, async (signal) => {
    const url = 'InvOrders/SaleOrders';
    const call = { url, method: 'post', version: 'v2', data, options: { signal }, isQuestion: true };
    return (await communicate<SaleOrder[] | null>(call)).data.data ?? [];
  });
}

/** Nothing is left of an order that was cancelled. */
const orNothing = (error: unknown): null => {
  if (statusOf(error) === 404) return null;
  throw error;
};

export const readSaleOrder = (orderId: number): Promise<SaleOrderContent> =>
  withTimeLimit(ANSWER_TIME_LIMIT, async () => {
    const url = `InvOrders/SaleOrderRows/${orderId}`;
    const answer = await fetchData<Partial<SaleOrderContent> | null>(url).catch(orNothing);
    return { rows: answer?.rows ?? [], hasProhibitedProducts: !!answer?.hasProhibitedProducts };
  });
