import { expect, test } from 'vitest';
import type { SelectedClient } from '@/features/clients/types';
import type { WebOrder } from '../types';
import { getPlatformLabel, OrderDeliveryPlatform } from './deliveryPlatforms';
import { withInvoiceSummary } from './orderInvoice';
import { isAdditionalOrder } from './orderKinds';
import { getKitchenClientName, getOrderTimestamp, orderTitle } from './orderTexts';

const { FUDY, GRUBTECH, WOLT, WOLT_PRE_ORDER } = OrderDeliveryPlatform;
const order = (fields: Partial<WebOrder>): WebOrder => ({
  orderId: 1,
  invoice: 70,
  deliveryStatus: 0,
  deliveryPlatform: GRUBTECH,
  deliveryType: 1,
  added: '2026-12-31T18:00:00+02:00',
  ...fields,
});

test.each<[Partial<WebOrder>, string]>([
  [{ deliveryInfo: 'Kitchen 4 A-17 ', clientName: 'Ann' }, '#A-17'],
  [{ deliveryInfo: 'Order #9' }, '#9'],
  [{ deliveryInfo: '  ', clientName: 'Ann' }, 'Ann'],
  [{ deliveryInfo: null }, '#70'],
  [{ deliveryInfo: 'A-17', deliveryPlatform: WOLT }, '#70'],
])('an order of %o is called %s', (fields, title) => {
  expect(orderTitle(order(fields))).toBe(title);
});

test('a time says its day only when that is another one', () => {
  const now = new Date(2026, 11, 31, 18, 30).getTime();
  const times = [new Date(2026, 11, 31, 9, 5), new Date(2026, 11, 30, 9, 5)].map((time) => time.toISOString());
  expect([...times, 'soon', null].map((time) => getOrderTimestamp(time, now))).toEqual([
    '09:05',
    'Dec 30, 09:05',
    '-',
    '-',
  ]);
});

test.each<[string | null, SelectedClient | null, string]>([
  ['Chef', { clientCardId: 5, firstName: 'Ann', lastName: 'Lee' } as SelectedClient, 'Chef'],
  [null, { clientCardId: 5, firstName: 'Ann', lastName: null } as SelectedClient, 'Ann'],
  [null, { clientCardId: 0, firstName: 'Ann', lastName: 'Lee' } as SelectedClient, 'on the bill'],
  [null, null, 'on the bill'],
])('the kitchen reads %s, %o as %s', (given, client, name) => {
  expect(getKitchenClientName({ clientName: 'on the bill' }, client, given)).toBe(name);
});

test('a company stands for its guest when the bill has no other name', () => {
  const company = { transferClientId: 3, transferClient: { transferClientId: 3, transferClientName: 'Tern' } };
  expect(getKitchenClientName({ clientName: '' }, company)).toBe('Tern');
});

test("a guest's further order is known by the first one's reference", () => {
  const first = order({ orderId: 1, deliveryPlatform: FUDY, referenceNo: 'R', deliveryStatus: 1 });
  const later = order({ orderId: 2, deliveryPlatform: FUDY, referenceNo: 'R', added: '2026-12-31T17:00:00+00:00' });
  const orders = [first, later];
  const kinds = [
    later,
    first,
    { ...later, added: first.added },
    { ...later, referenceNo: '' },
    { ...later, deliveryPlatform: WOLT },
  ];
  expect(kinds.map((each) => isAdditionalOrder(each, orders))).toEqual([true, false, false, false, false]);
});

test('what came with the whole bill gets its summary from there', () => {
  const row = { rowId: 4, productId: 9, quantity: 2, plannedPrice: 3 };
  const invoiceWithRows = { invoiceNo: 70, invoiceSum: 6, invoiceRows: [row] } as WebOrder['invoiceWithRows'];
  expect(withInvoiceSummary(order({ invoiceWithRows })).invoiceDto).toEqual({
    invoice: 70,
    invoiceSum: 6,
    paid: 0,
    feature: '',
    rows: [{ ...row, masterRowId: 0, discountPrice: 3, productName: '', specialWishes: [] }],
  });
  const sent = order({ invoiceWithRows, invoiceDto: { invoice: 70, invoiceSum: 5, paid: 5, feature: '', rows: [] } });
  expect(withInvoiceSummary(sent)).toBe(sent);
  expect(withInvoiceSummary(order({})).invoiceDto).toBeUndefined();
  const withoutRows = { invoiceNo: 70, invoiceRows: null } as unknown as WebOrder['invoiceWithRows'];
  expect(withInvoiceSummary(order({ invoiceWithRows: withoutRows })).invoiceDto?.rows).toEqual([]);
});

test('an order of a platform that the till has never heard of is shown all the same', () => {
  expect([WOLT_PRE_ORDER, 8, 99].map(getPlatformLabel)).toEqual([
    'labels.webOrders.deliveryInterface.wolt',
    'labels.webOrders.deliveryInterface.unknown',
    'labels.webOrders.deliveryInterface.unknown',
  ]);
});
