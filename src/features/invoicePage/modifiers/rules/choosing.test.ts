import { expect, test } from 'vitest';
import type { ModifierGroup, ModifierItem, SelectedModifiers } from '@/features/catalog/types';
import { changeItem, hasRoom, toggleItem } from './choosing';

const fries = { id: 1, modifierId: 5, productId: 10 } as ModifierItem;
const salad = { id: 2, modifierId: 5, productId: 11 } as ModifierItem;

const press = (group: Partial<ModifierGroup>, ...items: ModifierItem[]): SelectedModifiers =>
  items.reduce((chosen, item) => toggleItem(chosen, { id: 5, ...group } as ModifierGroup, item), {});
const idsOf = (chosen: SelectedModifiers) => chosen[5]?.map(({ id }) => id);

test('another side dish takes the place of the first only where there is just one', () => {
  expect(idsOf(press({ multiSelect: true }, fries, salad))).toEqual([1, 2]);
  expect(idsOf(press({ multiSelect: true, maxLimit: 1 }, fries, salad))).toEqual([2]);
  expect(idsOf(press({ multiSelect: false }, fries, salad, salad))).toEqual([]);
});

test('two portions of one count as two', () => {
  const group = { id: 5, multiSelect: true, maxLimit: 2 } as ModifierGroup;
  const one = press(group, fries);
  expect(hasRoom(one, group)).toBe(true);
  const two = changeItem(one, fries, () => ({ quantity: 2 }));
  expect(hasRoom(two, group)).toBe(false);
});
