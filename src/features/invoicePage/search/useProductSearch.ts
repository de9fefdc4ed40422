/*
 * Holds the state of a product search and derives the list from it. The typed text becomes a
 * phrase after a short delay, and the phrase, the chosen property and the catalogue in the store
 * together decide what is found. With no phrase the whole catalogue is listed in its own order.
 */
import { useEffect, useMemo, useState } from 'react';
import { emptyList } from '@/core/constants/empty';
import { SEARCH_DEBOUNCE_MS } from '@/core/constants/timing';
import { useSelector } from '@/core/store/hooks';
import type { FoundProduct } from './rules/filterProducts';
import { filterProductsByBarcode, filterProductsByName, filterProductsByNumber } from './rules/filterProducts';

/**
 * Serves as an enum: the type below is the union of these values. A new value also needs an entry
 * in the options to appear in the menu.
 */
const ProductSearchSelector = {
  ProductName: 'productName',
  Barcode: 'barcode',
  ProductNumber: 'productNumber',
} as const;
export type ProductSearchSelector = (typeof ProductSearchSelector)[keyof typeof ProductSearchSelector];

export const PRODUCT_SEARCH_PROP_SELECTOR_OPTIONS = [
  { value: ProductSearchSelector.ProductName, label: 'labels.productSearch.byName' },
  { value: ProductSearchSelector.Barcode, label: 'labels.productSearch.byBarcode' },
  { value: ProductSearchSelector.ProductNumber, label: 'labels.productSearch.byNumber' },
] as const;

/** The text once nobody has typed for a moment; an emptied one at once. */
function usePhrase(typed: string): string {
  const [phrase, setPhrase] = useState(typed);
  useEffect(() => {
    // Each change of the text cancels the timer before it, so only the last text becomes the
    // phrase.
    const timer = setTimeout(() => setPhrase(typed), typed ? SEARCH_DEBOUNCE_MS : 0);
    return () => clearTimeout(timer);
  }, [typed]);
  // An emptied field gives '' in the same render. The zero timer still clears the stored phrase,
  // so it does not return with the next letter.
  return typed && phrase;
}

/** Finds products by what the waiter types. */
export function useProductSearch() {
  const [typed, type] = useState('');
  const [by, searchBy] = useState<ProductSearchSelector>(ProductSearchSelector.ProductName);
  const phrase = usePhrase(typed);
  const { products, productIdsInOrder } = useSelector((state) => state.products);
  const barcodes = useSelector((state) => state.barcodes.list);
  const found = useMemo((): readonly FoundProduct[] => {
    // An id without a product adds nothing, because flatMap spreads the empty list away.
    if (!phrase) return productIdsInOrder.flatMap((id) => products[id] ?? emptyList);
    // Goes through the barcodes and not the ordered ids, so these results are sorted by name.
    if (by === ProductSearchSelector.Barcode) return filterProductsByBarcode(products, barcodes, phrase);
    const filter = by === ProductSearchSelector.ProductName ? filterProductsByName : filterProductsByNumber;
    return filter(productIdsInOrder, products, phrase);
  }, [products, productIdsInOrder, barcodes, phrase, by]);
  return { typed, type, by, searchBy, phrase, found };
}

export type ProductSearch = ReturnType<typeof useProductSearch>;
