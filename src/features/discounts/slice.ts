import dayjs from 'dayjs';
import { removeKeysFromDataArray, updateDataArray } from '@/core/data/keyedLists';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, mergeUpdatedObject, removeKeys } from '@/core/utils/lists';
import type { DiscountsState, PriceClass, PriceClasses } from './types';

const initial: DiscountsState = {
  discounts: [],
  bonusLevels: {},
  productDiscounts: {},
  salePriceGroupsWithPrices: {},
  discountCodeRuleProductRelations: {},
  discountCodeRuleSalepointRelations: {},
  discountCodeRules: [],
};

/** A record without the entries that lead to one of the ids. */
function withoutIds<V>(
  record: Readonly<Record<string, V>>,
  ids: readonly unknown[] | null | undefined,
  idOf: (value: V) => unknown,
) {
  const gone = new Set(ids);
  return removeKeys(
    record,
    Object.keys(record).filter((key) => gone.has(idOf(record[key] as V))),
  );
}

/** Of a price class only the prices that changed arrive. */
function mergePrices(held: PriceClasses, arrived: PriceClasses): PriceClasses {
  const merged = Object.values(arrived).map((priceClass): [number, PriceClass] => {
    const prices = { ...held[priceClass.salePriceGid]?.prices, ...priceClass.prices };
    return [priceClass.salePriceGid, { ...priceClass, prices }];
  });
  return mergeUpdatedObject(Object.fromEntries(merged), held);
}

function withoutRules(state: DiscountsState, ids: readonly (number | string)[]): DiscountsState {
  return withFields(state, {
    discountCodeRules: deleteData(state.discountCodeRules, ids, 'id'),
    discountCodeRuleProductRelations: removeKeys(state.discountCodeRuleProductRelations, ids),
    discountCodeRuleSalepointRelations: removeKeys(state.discountCodeRuleSalepointRelations, ids),
  });
}

export const discountsReducer = createReducer<DiscountsState>(initial, {
  'Discounts/GET_SUCCESS': (state, { data }) =>
    withFields(state, { discounts: mergeUpdatedData(data, state.discounts, 'discountId', 'discountName') }),
  'Discounts/GET_PRODUCT_SUCCESS': (state, { data }) =>
    withFields(state, { productDiscounts: mergeUpdatedObject(data, state.productDiscounts) }),
  'Discounts/LOAD_BONUS_LEVELS_SUCCESS': (state, { payload }) =>
    withFields(state, { bonusLevels: updateDataArray(payload, state.bonusLevels, 'id') }),
  'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS': (state, { data }) =>
    withFields(state, { salePriceGroupsWithPrices: mergePrices(state.salePriceGroupsWithPrices, data) }),
  'Discount/GET_DISCOUNT_CODE_RULE_PRODUCT_RELATIONS': (state, { payload }) =>
    withFields(state, {
      discountCodeRuleProductRelations: updateDataArray(payload, state.discountCodeRuleProductRelations, 'rowId'),
    }),
  'Discount/GET_DISCOUNT_CODE_RULE_SALEPOINT_RELATIONS': (state, { payload }) =>
    withFields(state, {
      discountCodeRuleSalepointRelations: mergeUpdatedObject(payload, state.discountCodeRuleSalepointRelations),
    }),
  'Discount/GET_DISCOUNT_CODE_RULES': (state, { payload, now }) => {
    const discountCodeRules = mergeUpdatedData(payload, state.discountCodeRules, 'id');
    const ended = discountCodeRules.filter(
      ({ ruleValidUntil }) => ruleValidUntil && dayjs(ruleValidUntil).isBefore(now),
    );
    return withoutRules(
      withFields(state, { discountCodeRules }),
      ended.map(({ id }) => id),
    );
  },

  'DELETE/Discounts': (state, { data }) =>
    withFields(state, { discounts: deleteData(state.discounts, data ?? [], 'discountId') }),
  'DELETE/ProductDiscounts': (state, { data }) =>
    withFields(state, { productDiscounts: withoutIds(state.productDiscounts, data, ({ rowId }) => rowId) }),
  'DELETE/BonusLevels': (state, { data }) =>
    withFields(state, { bonusLevels: removeKeysFromDataArray(state.bonusLevels, data ?? [], 'id') }),
  'DELETE/DiscountCodeRuleProducts': (state, { data }) =>
    withFields(state, {
      discountCodeRuleProductRelations: removeKeysFromDataArray(
        state.discountCodeRuleProductRelations,
        data ?? [],
        'rowId',
      ),
    }),
  'DELETE/DiscountCodeRuleSalepoints': (state, { data }) =>
    withFields(state, {
      discountCodeRuleSalepointRelations: withoutIds(state.discountCodeRuleSalepointRelations, data, (link) => link),
    }),
  'DELETE/DiscountCodeRule': (state, { data }) => withoutRules(state, data ?? []),
  RELOAD_FULL_DATA: () => initial,
});
