/*
 * Checks that shareRow splits quantities and kitchen amounts without losing any. The table covers
 * a row by itself, the last test a dish with a side dish. Changes come before copies, so the row's
 * own guest leads the lists of parts.
 */
import { expect, test } from 'vitest';
import type { InvoiceRow } from '@/features/invoice/types';
import { shareRow } from './shares';

const row = (fields: Partial<InvoiceRow>) =>
  ({ rowId: 1, invoiceNo: 1, clientId: 1, rowStatus: 0, ...fields }) as InvoiceRow;

// Shares are cut to three decimals and the third part, or the last of fewer, takes the rest: 1 -
// 0.333 - 0.333 gives 0.334. Kitchen amounts are handed out from the front, at most a part's
// quantity each: 2 pending over parts of 1.5 gives 1.5, 0.5, 0, 0. A guest named twice still
// counts in the divisor, but gets one part.
test.each([
  {
    what: 'a cake',
    quantity: 1,
    pending: 1,
    guests: [1, 2, 3],
    each: [0.333, 0.333, 0.334],
    kitchen: [0.333, 0.333, 0.334],
  },
  {
    what: 'two',
    quantity: 2,
    pending: 2,
    guests: [1, 2, 3],
    each: [0.666, 0.666, 0.668],
    kitchen: [0.666, 0.666, 0.668],
  },
  { what: 'one at the kitchen', quantity: 3, pending: 0, guests: [1, 2, 3], each: [1, 1, 1], kitchen: [0, 0, 0] },
  {
    what: 'one of five still to make',
    quantity: 5,
    pending: 1,
    guests: [1, 2, 3, 4, 5],
    each: [1, 1, 1, 1, 1],
    kitchen: [1, 0, 0, 0, 0],
  },
  {
    what: 'two of six still to make',
    quantity: 6,
    pending: 2,
    guests: [1, 2, 3, 4],
    each: [1.5, 1.5, 1.5, 1.5],
    kitchen: [1.5, 0.5, 0, 0],
  },
  { what: 'one taken back', quantity: 2, pending: -1, guests: [1, 2], each: [1, 1], kitchen: [-1, 0] },
  {
    what: 'what two can not halve',
    quantity: 0.345,
    pending: 0,
    guests: [1, 2],
    each: [0.172, 0.173],
    kitchen: [0, 0],
  },
  { what: 'a guest named twice', quantity: 3, pending: 3, guests: [1, 1, 2], each: [1, 2], kitchen: [1, 2] },
  { what: 'binary noise', quantity: 0.3, pending: 0, guests: [1, 2, 3], each: [0.1, 0.1, 0.1], kitchen: [0, 0, 0] },
])('$what is shared out whole', ({ quantity, pending, guests, each, kitchen }) => {
  // With no other rows given, each copy holds just the row itself, so flat() yields one part per
  // guest.
  const { changes, copies } = shareRow(row({ quantity, toLogicPrinter: pending }), guests, []);
  const parts = [...changes, ...copies.flat()];
  expect(parts.map((part) => part.quantity)).toEqual(each);
  expect(parts.map((part) => part.toLogicPrinter)).toEqual(kitchen);
});

test('a share keeps the hour of the order, its part of a fixed discount, and a side dish that was ordered later', () => {
  // No discountWinPerUnit is given, so it is derived as 3 / 3, and one unit keeps 1.
  const discounts = [{ discountId: 1, discountWin: 3, discountCard: '', cardType: 0 }];
  const addedTime = '2026-12-31T17:55:00.000+00:00';
  const dish = row({ quantity: 3, toLogicPrinter: 0, hasSides: true, discounts, addedTime, clientId: 7 });
  const side = row({ rowId: 2, masterRowId: 1, quantity: 3, toLogicPrinter: 3, clientId: 7 });
  // Client 7 is not among the guests, so the existing rows go to guest 2. The dish has nothing
  // pending, so the side dish's 3 are split by the dish's quantities instead, 1 each.
  const { changes, copies } = shareRow(dish, [2, 5, 6], [dish, side]);
  const common = { quantity: 1, discounts: [{ discountWin: 1 }] };
  expect(changes).toMatchObject([
    { rowId: 1, clientId: 2, ...common },
    { rowId: 2, clientId: 2, toLogicPrinter: 1 },
  ]);
  expect(copies.map(([main]) => main)).toMatchObject([
    { clientId: 5, addedTime, ...common },
    { clientId: 6, addedTime, ...common },
  ]);
  expect(copies.map(([, copy]) => copy?.toLogicPrinter)).toEqual([1, 1]);
});
