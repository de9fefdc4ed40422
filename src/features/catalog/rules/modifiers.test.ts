import { expect, test } from 'vitest';
import { ModifierType } from '@/core/constants/enums';
import type { PriceClasses } from '@/features/discounts/types';
import type { ModifierGroup, ModifierItem, Product } from '../types';
import { areModifierRequirementsFulfilled, getDefaultSelectedModifiers, isModifierLocked } from './modifierChoice';
import { mapAndFilterProductModifiers } from './modifierItems';

const dish = (productId: number, vat: number | null = null): Product => ({
  productId,
  productName: `dish ${productId}`,
  productGroupId: 1,
  productTypeId: 0,
  vat,
});

const items = (...productIds: number[]): ModifierItem[] =>
  productIds.map((productId, at) => ({ id: productId * 10, modifierId: 0, productId, sortOrder: 9 - at }));

const group = (id: number, fields: Partial<ModifierGroup> = {}): ModifierGroup => ({
  id,
  type: ModifierType.extras,
  groupName: `group ${id}`,
  autoPopup: true,
  modifierRows: items(1, 2),
  ...fields,
});

const note = { type: ModifierType.note, modifierRows: [{ id: 1, modifierId: 0, noteText: 'rare', sortOrder: 1 }] };

const priceClasses: PriceClasses = {
  3: { salePriceGid: 3, prices: { 1: 2.5 }, vat: 9, validSalePriceGroup: { validDays: [1], vat: 14 } },
  4: { salePriceGid: 4, prices: { 1: 1.5, 2: 3 }, vat: 9 },
};

const offer = {
  products: { 1: dish(1), 2: dish(2, 20) },
  priceClasses,
  mainPriceClass: 4,
  defaultPriceList: { priceClass: 7, vat: 25.5 },
  autoPopupOnly: false,
};

test.each([
  ['of its own price class', { salePriceGid: 3 }, [2, 0, 20], [1, 2.5, 14]],
  ['of the dish that they go with', { salePriceGid: 3, useMainProdPriceList: true }, [2, 3, 20], [1, 1.5, 9]],
  ['without any', {}, [2, 0, 20], [1, 0, 25.5]],
])('side dishes at prices %s, in the order of the shop', (_name, fields, ...expected) => {
  const [offered] = mapAndFilterProductModifiers([group(1, fields)], offer);
  expect(offered?.data?.map(({ productId, price, vat }) => [productId, price, vat])).toEqual(expected);
});

test('what there is nothing to choose from is not offered; groups of one rank follow their numbers', () => {
  const groups = [
    group(5, { selectionOrder: 2, ...note, allowManualInsert: true }),
    group(4, { selectionOrder: 2 }),
    group(3, { selectionOrder: 1, autoPopup: false }),
    group(2, { modifierRows: items(99) }),
    group(1, { ...note, modifierRows: [] }),
  ];
  const offered = (autoPopupOnly: boolean) =>
    mapAndFilterProductModifiers(groups, { ...offer, autoPopupOnly }).map(({ id, data }) => [id, data?.length]);
  expect(offered(false)).toEqual([
    [3, 2],
    [4, 2],
    [5, 2],
  ]);
  expect(offered(true)).toEqual([
    [4, 2],
    [5, 2],
  ]);
});

const chosen = (...quantities: (number | null)[]) => ({
  1: quantities.map((quantity, at) => ({ id: at, modifierId: 1, quantity })),
});

test.each([
  ['too few for a sale', { minLimit: 2 }, chosen(1), true, false],
  ['too few, but the row was sold already', { minLimit: 2 }, chosen(1), false, true],
  ['none at all', { minLimit: 1 }, {}, true, false],
  ['a least number of nothing', { minLimit: 0 }, {}, true, true],
  ['three of one dish are three', { maxLimit: 2 }, chosen(3), false, false],
  ['a wish counts as one', { maxLimit: 2 }, chosen(null, null), true, true],
  ['one choice may stay open', { multiSelect: false, minLimit: 1 }, {}, true, true],
])('limits: %s', (_name, fields, selected, isProductAdd, expected) => {
  const groups = [group(1, { multiSelect: true, ...fields })];
  expect(areModifierRequirementsFulfilled(groups, selected, isProductAdd)).toBe(expected);
});

test('the usual choice is made already, if it is on offer', () => {
  const [first, second] = mapAndFilterProductModifiers(
    [group(1, { defaultItemId: 20 }), group(2, { defaultItemId: 77 })],
    offer,
  ) as [ModifierGroup, ModifierGroup];
  expect(getDefaultSelectedModifiers([first, second])).toMatchObject({ 1: [{ id: 20, quantity: 1 }] });
});

test('a side dish that must stay locks itself, and its whole group where only one can be chosen', () => {
  const link = { headerId: 1, rowId: 10, productId: 1, invoiceRowId: 500, quantity: 1 };
  const choices = { isProductAdd: false, addedRowModifiers: [link], canRemoveSideRow: () => false };
  const locked = (multiSelect: boolean, changes = {}) =>
    items(1, 2).map((item) => isModifierLocked(group(1, { multiSelect }), item, { ...choices, ...changes }));
  expect(locked(true)).toEqual([true, false]);
  expect(locked(false)).toEqual([true, true]);
  const onlyOne = group(1, { multiSelect: true, maxLimit: 1 });
  expect(items(1, 2).map((item) => isModifierLocked(onlyOne, item, choices))).toEqual([true, true]);
  expect(locked(false, { canRemoveSideRow: (row: number) => row === 500 })).toEqual([false, false]);
  expect(locked(false, { isProductAdd: true })).toEqual([false, false]);
});
