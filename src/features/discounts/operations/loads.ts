import { announcedLoad } from '@/core/data/announcedLoad';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import type { ThunkAction } from '@/core/store/thunk';
import type { Discount, DiscountCodeRule, DiscountsState, PriceClasses, ProductDiscounts } from '../types';

type Load = (maxRowVer: number) => ThunkAction<Promise<void>>;

const loadDiscounts = incrementalLoad<Discount[]>('Discounts', [], (data) => ({ type: 'Discounts/GET_SUCCESS', data }));

export const getDiscounts: Load = (maxRowVer) =>
  announcedLoad('Discounts/GET_REQUEST', 'Discounts/GET_FAIL', (dispatch) => dispatch(loadDiscounts(maxRowVer)));

const loadProductDiscounts = incrementalLoad<ProductDiscounts>('Discounts/ProductDiscounts', {}, (data) => ({
  type: 'Discounts/GET_PRODUCT_SUCCESS',
  data,
}));

export const getProductDiscounts: Load = (maxRowVer) =>
  announcedLoad('Discounts/GET_PRODUCT_REQUEST', 'Discounts/GET_PRODUCT_FAIL', (dispatch) =>
    dispatch(loadProductDiscounts(maxRowVer)),
  );

export const loadBonusLevels = incrementalLoad<DiscountsState['bonusLevels']>('BonusLevels', {}, (payload) => ({
  type: 'Discounts/LOAD_BONUS_LEVELS_SUCCESS',
  payload,
}));

const loadPriceClasses = incrementalLoad<PriceClasses>('SalePriceGroups/WithPrices', {}, (data) => ({
  type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS',
  data,
}));

export const getSalePriceGroupsWithPrices: Load = (maxRowVer) =>
  announcedLoad(
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_REQUEST',
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_FAIL',
    (dispatch) => dispatch(loadPriceClasses(maxRowVer)),
  );

export const getDiscountCodeRuleProductRelations = incrementalLoad<DiscountsState['discountCodeRuleProductRelations']>(
  'DiscountCodes/Rules/Products',
  {},
  (payload) => ({ type: 'Discount/GET_DISCOUNT_CODE_RULE_PRODUCT_RELATIONS', payload }),
);

export const getDiscountCodeRuleSalepointRelations = incrementalLoad<
  DiscountsState['discountCodeRuleSalepointRelations']
>('DiscountCodes/Rules/Salepoint', {}, (payload) => ({
  type: 'Discount/GET_DISCOUNT_CODE_RULE_SALEPOINT_RELATIONS',
  payload,
}));

export const getDiscountCodeRules = incrementalLoad<DiscountCodeRule[]>('DiscountCodes/Rules', [], (payload) => ({
  type: 'Discount/GET_DISCOUNT_CODE_RULES',
  payload,
  now: Date.now(),
}));
