import { MODIFIER_EXTRA_TYPE } from '@/core/constants/codes';
import { sortBy, sortBySelectionOrder, sortBySortOrder } from '@/core/utils/lists';
import type { SettingValue } from '@/features/config/settings';
import type { PriceClass, PriceClasses } from '@/features/discounts/types';
import type { ModifierGroups, Products } from '../stateTypes';
import type { ModifierGroup, ModifierItem } from '../types';

/** The item under which the waiter types a wish of his own. */
export const TYPED_NOTE = -1;

export interface ModifierOffer {
  products: Products;
  priceClasses: PriceClasses;
  /** The price class of the row that the side dishes go with. */
  mainPriceClass?: number | null;
  defaultPriceList: SettingValue<'defaultPriceList'>;
  /** Only the groups that are asked for as soon as the product is sold. */
  autoPopupOnly: boolean;
}

export const getModifiersByIds = (ids: readonly number[], groups: ModifierGroups): ModifierGroup[] =>
  ids.flatMap((id) => groups[id] ?? []);

function priceClassOf(group: ModifierGroup, offer: ModifierOffer): PriceClass {
  const { priceClasses, mainPriceClass, defaultPriceList } = offer;
  const wanted = group.useMainProdPriceList && mainPriceClass ? mainPriceClass : group.salePriceGid;
  const standby = { salePriceGid: defaultPriceList.priceClass ?? 0, prices: {}, vat: defaultPriceList.vat ?? 0 };
  return priceClasses[wanted ?? 0] ?? standby;
}

function getSideDishes(group: ModifierGroup, offer: ModifierOffer): ModifierItem[] {
  const priceClass = priceClassOf(group, offer);
  return group.modifierRows.flatMap((item) => {
    const product = item.productId ? offer.products[item.productId] : undefined;
    if (!product) return [];
    return {
      ...item,
      modifierId: group.id,
      productName: product.productName,
      mainUnit: product.mainUnit,
      salePriceGid: group.salePriceGid ?? offer.defaultPriceList.priceClass,
      price: priceClass.prices[product.productId] ?? 0,
      vat: product.vat ?? priceClass.validSalePriceGroup?.vat ?? priceClass.vat ?? undefined,
      mealCourse: group.mealCourse,
    };
  });
}

function getNotes({ id, modifierRows, allowManualInsert }: ModifierGroup): ModifierItem[] {
  const notes = modifierRows.map((item) => ({ ...item, modifierId: id }));
  return allowManualInsert ? [...notes, { id: TYPED_NOTE, modifierId: id, sortOrder: notes.length + 1 }] : notes;
}

/** The groups to offer, each with its items, their names and their prices; one without items isn't offered. */
export function mapAndFilterProductModifiers(groups: readonly ModifierGroup[], offer: ModifierOffer): ModifierGroup[] {
  const offered = groups.flatMap((group) => {
    if (offer.autoPopupOnly && !group.autoPopup) return [];
    const whole = { ...group, modifierRows: group.modifierRows ?? [] };
    const items = group.type === MODIFIER_EXTRA_TYPE ? getSideDishes(whole, offer) : getNotes(whole);
    return items.length > 0 ? { ...group, data: sortBySortOrder(items) } : [];
  });
  return sortBySelectionOrder(sortBy(offered, 'id'));
}
