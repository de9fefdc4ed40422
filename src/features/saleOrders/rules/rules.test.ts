import { expect, test } from 'vitest';
import type { SaleOrder } from '../types';
import { withPeriodType } from './filter';
import { listedOrders } from './listedOrders';

test('orders of the last days, or what is delivered today', () => {
  const noon = new Date(2026, 2, 3, 12).getTime();
  const filter = { periodStart: '', periodEnd: '', periodType: 1, salePointId: 1, showAccepted: false };
  const days = (periodType: number) => {
    const { periodStart, periodEnd } = withPeriodType(filter, periodType, noon);
    return [periodStart, periodEnd].map((time) => time.slice(0, 19));
  };
  expect(days(2)).toEqual(['2026-03-03T00:00:00', '2026-03-03T23:59:59']);
  expect(days(1)).toEqual(['2026-02-26T00:00:00', '2026-03-03T23:59:59']);
});

test('an order whose acceptance got no answer stays in the list as a new one', () => {
  const acceptanceDate = '2026-03-03T10:00:00Z';
  const orders = [{ orderId: 1, acceptanceDate }, { orderId: 2, acceptanceDate }, { orderId: 3 }] as SaleOrder[];
  const listed = (showAccepted: boolean) =>
    listedOrders(orders, new Set([2]), showAccepted).map((order) => [order.orderId, !!order.acceptanceDate]);
  expect(listed(false)).toEqual([
    [2, false],
    [3, false],
  ]);
  expect(listed(true)).toEqual([
    [1, true],
    [2, false],
    [3, false],
  ]);
});
