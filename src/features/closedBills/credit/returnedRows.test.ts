import { expect, test } from 'vitest';
import type { SoldRow } from './returnedRows';
import { creditChoices, quickQuantities, returnableRows, withQuantity, withReason } from './returnedRows';

const row = (rowId: number, fields: Partial<SoldRow> = {}): SoldRow => ({
  rowId,
  productId: rowId,
  productName: `row ${rowId}`,
  quantity: 1,
  canceledQuantity: 0,
  finalPrice: 10,
  discountPrice: 10,
  plannedPrice: 10,
  masterRowId: null,
  vat: 24,
  priceClass: 0,
  ...fields,
});

const burger = [
  row(1, { quantity: 3 }),
  row(2, { masterRowId: 1, quantity: 1.5, quantityRelationToParent: 0.5 }),
  row(3, { masterRowId: 2, quantity: 3, quantityRelationToParent: 2 }),
];
const returned = (sold: readonly SoldRow[], quantity?: number) => {
  const rows = returnableRows(sold);
  const [first] = rows;
  if (!first) throw new Error('nothing to return');
  const quantities = quantity === undefined ? {} : withQuantity({}, first, quantity);
  return creditChoices(rows, new Set([first.rowId]), quantities, withReason({}, first, 'cold')).map((choice) => [
    choice.rowId,
    choice.quantity,
    choice.specialWish,
  ]);
};

test('side dishes go back with their dish, in step and for the same reason', () => {
  expect(returned(burger, 2)).toEqual([
    [1, 2, 'cold'],
    [2, 1, 'cold'],
    [3, 2, 'cold'],
  ]);
});

test('what three guests shared goes back whole, without a crumb left', () => {
  const shared = [
    row(1, { quantity: 1, canceledQuantity: 0.667 }),
    row(2, { masterRowId: 1, quantity: 1, canceledQuantity: 0.666, quantityRelationToParent: 1 }),
  ];
  expect(returned(shared, 0.333)).toEqual([
    [1, 0.333, 'cold'],
    [2, 0.334, 'cold'],
  ]);
});

test('a side dish whose dish went back before can still be returned, and nothing twice', () => {
  const sold = [row(1, { canceledQuantity: 1 }), row(2, { masterRowId: 1 }), row(3, { canceledQuantity: 1 })];
  expect(returnableRows(sold).map(({ rowId }) => rowId)).toEqual([2]);
});

test.each([
  [0.5, [0.5]],
  [2.5, [1, 2, 2.5]],
  [5000, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 5000]],
])('of %d left some usual quantities are offered', (quantity, offered) => {
  const [only] = returnableRows([row(1, { quantity })]);
  expect(only && quickQuantities(only)).toEqual(offered);
});
