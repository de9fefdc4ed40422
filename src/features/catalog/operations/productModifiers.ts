import { emptyList } from '@/core/constants/empty';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import { getModifiersByIds, mapAndFilterProductModifiers } from '../rules/modifierItems';
import { WITH_EVERY_PRODUCT } from '../rules/modifierRelations';
import type { ModifierGroup } from '../types';

/** The side dishes and wishes offered with a product: those it asks for when it is sold, or all of them. */
export const getProductModifiers =
  (productId: number, autoPopupOnly = true, mainPriceClass?: number | null): ThunkAction<ModifierGroup[]> =>
  (_dispatch, getState) => {
    const state = getState();
    const { products, modifiers, productModifierRelations: relations } = state.products;
    const ids = new Set([...(relations[productId] ?? []), ...(relations[WITH_EVERY_PRODUCT] ?? [])]);
    const groups = getModifiersByIds([...ids], modifiers);
    if (groups.length === 0) return emptyList;
    return mapAndFilterProductModifiers(groups, {
      products,
      priceClasses: state.discounts.salePriceGroupsWithPrices,
      mainPriceClass,
      defaultPriceList: setting(state, 'defaultPriceList'),
      autoPopupOnly,
    });
  };
