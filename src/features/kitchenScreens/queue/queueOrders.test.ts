import { expect, test } from 'vitest';
import { ORDER_STATUS_GROUP } from '@/features/kds/rules/states';
import type { KdsOrder, KdsOrderRow } from '@/features/kds/types';
import { changeable, queueOrders } from './queueOrders';

const { NEW, CANCELED, READY, HANDED_OVER } = ORDER_STATUS_GROUP;
const NOW = Date.parse('2026-12-31T20:00:00Z');
const statuses = Object.values(ORDER_STATUS_GROUP).map((statusGroup) => ({ statusId: statusGroup, statusGroup }));
const ago = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();

const rowsOf = (groups: readonly number[], statusChanged?: string) =>
  groups.map((statusId, rowId) => ({ orderId: 1, rowId, statusId, statusChanged }) as KdsOrderRow);

test.each([
  ['is cooked while a dish isn’t ready', [NEW, READY], 1, '12', 'inProgress'],
  ['can be picked up though a dish was called off', [READY, CANCELED], 1, '12', 'readyForPickup'],
  ['has gone once a dish was handed over', [READY, HANDED_OVER], 1, '12', null],
  ['leaves the wall after ten minutes', [READY], 11, '12', null],
  ['is still there after ten minutes', [READY], 10, '12', 'readyForPickup'],
  ['isn’t called out without a number', [NEW], 1, '', null],
])('an order %s', (_, groups, minutes, queueNumber, place) => {
  const kdsOrders = [{ orderId: 1, queueNumber } as KdsOrder];
  const queue = queueOrders({ kdsOrders, kdsOrderRows: rowsOf(groups, ago(minutes)), statuses }, 10, NOW);
  const found = (['inProgress', 'readyForPickup'] as const).find((column) => queue[column].length > 0) ?? null;
  expect(found).toBe(place);
});

test('a dish that was called off is never sent back to the stove', () => {
  expect(changeable(rowsOf([CANCELED, READY]), statuses).map(({ rowId }) => rowId)).toEqual([1]);
});
