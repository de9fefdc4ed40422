import { sortBy } from '@/core/utils/lists';
import { allBarcodes } from '@/features/catalog/rules/barcodeShelves';
import type { Products } from '@/features/catalog/stateTypes';
import type { BarcodeShelves, Product } from '@/features/catalog/types';

/** A product with the barcode by which it was found, and how many one scan of that sells. */
export interface FoundProduct extends Product {
  barcode?: string;
  packageQuantity?: number;
}

const plain = (text: string): string => text.trim().toLowerCase();

function filterBy(ids: readonly number[], products: Products, phrase: string, field: 'productName' | 'productNumber') {
  const wanted = plain(phrase);
  return ids.flatMap((id): FoundProduct | [] => {
    const product = products[id];
    return product?.[field]?.toLowerCase().includes(wanted) ? product : [];
  });
}

/** The ids give the order in which products are listed. */
export const filterProductsByName = (ids: readonly number[], products: Products, phrase: string): FoundProduct[] =>
  filterBy(ids, products, phrase, 'productName');

export const filterProductsByNumber = (ids: readonly number[], products: Products, phrase: string): FoundProduct[] =>
  filterBy(ids, products, phrase, 'productNumber');

/** A product stands there once for each of its barcodes that hold the phrase. */
export function filterProductsByBarcode(products: Products, barcodes: BarcodeShelves, phrase: string): FoundProduct[] {
  const found = allBarcodes(barcodes).flatMap(([code, { productId, quantity }]): FoundProduct | [] => {
    const product = code.includes(phrase) ? products[productId] : undefined;
    return product ? { ...product, barcode: code, packageQuantity: quantity } : [];
  });
  return sortBy(found, 'productName');
}
