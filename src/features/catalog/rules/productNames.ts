import { translate } from '@/translations/translate';
import type { Product } from '../types';

type Named = Pick<Product, 'productName' | 'productOriginalName' | 'abbrev'>;

/** A product's name as the shop wants to read it: in full, or the short one where the product has one. */
export function getProductName(product: Named | null | undefined, useFullName: boolean): string {
  if (!product) return translate('labels.unknownProductNameLabel');
  return useFullName ? (product.productOriginalName ?? product.productName) : product.abbrev || product.productName;
}

/** The kitchen reads short names, whatever the screens show. */
export function getKitchenProductName(product: Named | null | undefined): string {
  if (!product) return translate('labels.unknownProductNameLabel');
  return product.abbrev || product.productOriginalName || product.productName;
}
