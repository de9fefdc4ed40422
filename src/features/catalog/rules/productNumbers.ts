import type { Products } from '../stateTypes';

export type ProductNumberIndex = ReadonlyMap<string, number>;

/** The products by their number. Of several with one number the first that is still sold counts. */
export function buildProductNumberIndex(products: Products): ProductNumberIndex {
  const index = new Map<string, number>();
  for (const { productId, productNumber, isActive } of Object.values(products)) {
    const number = productNumber?.trim();
    if (!number) continue;
    const holder = index.get(number);
    if (holder === undefined || (isActive !== false && products[holder]?.isActive === false)) {
      index.set(number, productId);
    }
  }
  return index;
}

const indexes = new WeakMap<Products, ProductNumberIndex>();

/** The index of these very products, built once. */
export function getProductNumberIndex(products: Products): ProductNumberIndex {
  const index = indexes.get(products) ?? buildProductNumberIndex(products);
  indexes.set(products, index);
  return index;
}
