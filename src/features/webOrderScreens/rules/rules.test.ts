/*
 * Checks the rules behind the web order screens by plain calls, without rendering or a store:
 * grouping and sorting, the minutes to promise, the choice of statuses and the switched channels.
 * One builder makes the orders, and times are counted in minutes from a fixed noon, so the results
 * don't depend on the clock.
 */
import { expect, test } from 'vitest';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { WebOrderDeliveryStatus, WebOrderSortingBasis } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';
import { withSwitched } from '../settings/intake';
import { statusChoices } from '../status/statusChoices';
import { groupOrders } from './orderGroups';
import { minuteChoices } from './preparationTimes';

/**
 * The offset in the text pins the moment, so the tests give the same result in any time zone.
 */
const NOON = Date.parse('2026-12-31T12:00:00+02:00');
const at = (minutes: number) => new Date(NOON + minutes * 60_000).toISOString();
/**
 * An order is added as many minutes after noon as its id says, so order 3 came after order 2.
 * Given fields replace the defaults.
 */
const order = (orderId: number, fields: Partial<WebOrder> = {}): WebOrder => ({
  orderId,
  invoice: orderId,
  deliveryStatus: WebOrderDeliveryStatus.new,
  deliveryPlatform: OrderDeliveryPlatform.BOLT,
  deliveryType: 1,
  added: at(orderId),
  ...fields,
});

const { byReadyAsc, byArrivalAsc, byArrivalDesc } = WebOrderSortingBasis;

test.each([
  [byArrivalDesc, [3, 2, 1]],
  [byArrivalAsc, [1, 2, 3]],
  [byReadyAsc, [2, 3, 1]],
])('orders stand in their groups as the shop wants them: %i', (basis, expected) => {
  // Order 2 has no delivery time and counts as 0, so by readiness it comes first, followed by
  // those at 30 and 60 minutes: 2, 3, 1.
  const orders = [
    order(1, { deliveryTime: at(60) }),
    order(2, { deliveryTime: null }),
    order(3, { deliveryTime: at(30) }),
  ];
  // All three are new, so they all stand in the first group.
  const [first] = groupOrders(orders, basis, false);
  expect(first?.orders.map(({ orderId }) => orderId)).toEqual(expected);
});

test('a group of couriers shows only with an order in it, and finished ones only when they are wanted', () => {
  const statuses = (orders: WebOrder[], showsFinished: boolean) =>
    groupOrders(orders, byArrivalDesc, showsFinished).map(({ status }) => status);
  // 13, the status inDelivery, is missing because its group is empty; the other groups stay
  // without orders.
  expect(statuses([], false)).toEqual([0, 1, 12, 11]);
  expect(statuses([order(1, { deliveryStatus: WebOrderDeliveryStatus.inDelivery })], true)).toEqual([
    0, 1, 12, 13, 11, 2, 3,
  ]);
});

test.each<[string, Partial<WebOrder>, number[]]>([
  ['what is left is offered, too', { deliveryTime: at(12.2) }, [5, 10, 13, 15, 20, 25, 30, 35, 40, 50]],
  ['also when the time has passed', { deliveryTime: at(-7.5) }, [-7, 5, 10, 15, 20, 25, 30, 35, 40, 50]],
  ['the platform takes no later time', { added: at(-10), prepTimeMax: 30, deliveryTime: at(20) }, [5, 10, 15, 20]],
])('times to promise: %s', (_why, fields, expected) => {
  // 12.2 minutes round up to 13, and -7.5 to -7. In the last case 30 minutes from an arrival 10
  // minutes ago leave 20, which is also the time left and still appears once.
  expect(minuteChoices(order(1, fields), NOON)).toEqual(expected);
});

test.each<[Partial<WebOrder>, number[]]>([
  [{}, [3, 1, 12, 13, 2]],
  [{ deliveryPlatform: OrderDeliveryPlatform.WOLT_PRE_ORDER }, [11, 3, 1, 12, 13, 2]],
  [{ deliveryStatus: WebOrderDeliveryStatus.inProgress }, [12, 13, 2]],
  [{ deliveryStatus: WebOrderDeliveryStatus.declined }, []],
])('an order is forced onwards, never back: %o', (fields, expected) => {
  // The sequence counts as well, since toEqual compares the lists place by place.
  expect(statusChoices(order(1, fields))).toEqual(expected);
});

test('what the hub reports while the drawer is open holds for channels that nobody switched', () => {
  // Channel b is reported online but was switched off, and the switch wins. Channel a has no entry
  // in the map and keeps its report.
  const reported = [
    { aggregator: 'a', online: false, ref: 7 },
    { aggregator: 'b', online: true, ref: 8 },
  ];
  expect(withSwitched(reported, new Map([['b', false]]))).toEqual([
    { aggregator: 'a', online: false, ref: 7 },
    { aggregator: 'b', online: false, ref: 8 },
  ]);
});
