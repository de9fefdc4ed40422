import { vatIn } from '@/features/billing/ordering/rules/vat';
import type { Product } from '@/features/catalog/types';
import type { SettingValue } from '@/features/config/settings';
import type { PriceClass, PriceClasses } from '@/features/discounts/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { PresetRow, SettledRow } from '../types';

export interface Prices {
  /** What sells at this moment. */
  inForce: PriceClass | null;
  all: PriceClasses;
  standard: SettingValue<'defaultPriceList'>;
  /** The waiter may type a price where the shop has none. */
  mayTypePrice: boolean;
}

export type Settled = { refusal: PlainTranslationKey } | { row: SettledRow; manualPrice?: true };

/** The shop's standard price list, for what no price class in force sells. */
function standardRow(product: Product, { standard }: Prices): SettledRow | null {
  return standard.priceClass ? { priceClass: standard.priceClass, vat: product.vat ?? standard.vat ?? 0 } : null;
}

function presetRow(product: Product, preset: PresetRow, prices: Prices): SettledRow | null {
  const { priceClass, plannedPrice } = preset;
  if (!priceClass) {
    const row = standardRow(product, prices);
    return row && { ...row, plannedPrice };
  }
  const known = prices.all[priceClass];
  const vat = known?.validSalePriceGroup ? vatIn(known, product) : (product.vat ?? prices.standard.vat);
  return vat === undefined || vat === null ? null : { priceClass, plannedPrice, vat };
}

/** What a product costs on the bill: as its caller says, as the price class in force says, or as the waiter will type. */
export function settlePrice(product: Product, preset: PresetRow, prices: Prices): Settled {
  if (preset.plannedPrice !== undefined) {
    const row = presetRow(product, preset, prices);
    return row ? { row } : { refusal: 'labels.defaultPriceClassMissing' };
  }
  const { inForce } = prices;
  const plannedPrice = inForce?.prices[product.productId];
  if (inForce && plannedPrice !== undefined) {
    return { row: { priceClass: inForce.salePriceGid, plannedPrice, vat: vatIn(inForce, product) } };
  }
  if (!prices.mayTypePrice) return { refusal: 'labels.noSalePrice' };
  const row = standardRow(product, prices);
  return row ? { row, manualPrice: true } : { refusal: 'labels.defaultPriceClassMissing' };
}
