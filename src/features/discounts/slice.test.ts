import { expect, test } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import { discountsReducer } from './slice';
import type { Discount, PriceClasses } from './types';

const after = (...actions: AnyAction[]) =>
  actions.reduce(discountsReducer, discountsReducer(undefined, { type: 'RELOAD_FULL_DATA' }));

test('of a price list only the changed prices arrive; the others stay', () => {
  const loaded = (data: PriceClasses) =>
    ({ type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS', data }) as const;
  const { salePriceGroupsWithPrices: classes } = after(
    loaded({ 1: { salePriceGid: 1, prices: { 1: 5, 2: 6 }, vat: 20 }, 2: { salePriceGid: 2, prices: { 1: 4 } } }),
    loaded({ 1: { salePriceGid: 1, prices: { 2: 7 }, vat: 24 } }),
  );
  expect(classes).toEqual({
    1: { salePriceGid: 1, prices: { 1: 5, 2: 7 }, vat: 24 },
    2: { salePriceGid: 2, prices: { 1: 4 } },
  });
});

test('a rule that has ended goes with its links, whenever it is noticed', () => {
  const rule = (id: number, ruleValidUntil: string) => ({ id, isActive: true, conditionType: 4, ruleValidUntil });
  const rules = after(
    {
      type: 'Discount/GET_DISCOUNT_CODE_RULE_PRODUCT_RELATIONS',
      payload: { 1: [{ rowId: 1, productId: 5 }] },
    },
    { type: 'Discount/GET_DISCOUNT_CODE_RULE_SALEPOINT_RELATIONS', payload: { 1: 11, 2: 12 } },
    {
      type: 'Discount/GET_DISCOUNT_CODE_RULES',
      payload: [rule(1, '2026-06-30T12:00:00'), rule(2, '2026-07-30T12:00:00')],
      now: Date.parse('2026-07-01T12:00:00'),
    },
  );
  expect(rules.discountCodeRules.map(({ id }) => id)).toEqual([2]);
  expect(rules.discountCodeRuleProductRelations).toEqual({});
  expect(rules.discountCodeRuleSalepointRelations).toEqual({ 2: 12 });
});

test('the order in which discounts are tried is the first load, later ones go by name', () => {
  const discount = (discountId: number, discountName: string) => ({ discountId, discountName }) as Discount;
  const first = after({
    type: 'Discounts/GET_SUCCESS',
    data: [discount(3, 'b'), discount(2, 'A'), discount(1, 'a')],
  });
  const names = ({ discounts }: typeof first) => discounts.map(({ discountName }) => discountName);
  expect(names(first)).toEqual(['b', 'A', 'a']);
  const later = discountsReducer(first, { type: 'Discounts/GET_SUCCESS', data: [discount(4, 'a')] });
  expect(names(later)).toEqual(['A', 'a', 'a', 'b']);
});
