import { communicate } from '@/core/api/communicate';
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

export const readSaleOrder = (orderId: number): Promise<SaleOrderContent> =>
  withTimeLimit(ANSWER_TIME_LIMIT, async () => {
    const answer = await fetchData<Partial<SaleOrderContent> | null>(`InvOrders/SaleOrderRows/${orderId}`);
    return { rows: answer?.rows ?? [], hasProhibitedProducts: !!answer?.hasProhibitedProducts };
  });
