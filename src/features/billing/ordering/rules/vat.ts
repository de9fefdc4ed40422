import type { Product } from '@/features/catalog/types';
import type { PriceClass } from '@/features/discounts/types';

/** The rate of a product in a price class: its own, where it has one. */
export const vatIn = (priceClass: PriceClass | null, product: Pick<Product, 'vat'> | undefined): number =>
  product?.vat ?? priceClass?.validSalePriceGroup?.vat ?? priceClass?.vat ?? 0;
