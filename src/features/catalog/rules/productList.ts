import { objectFromList } from '@/core/utils/lists';
import type { Products } from '../stateTypes';
import type { Product } from '../types';
import { getProductName } from './productNames';

interface ProductList {
  products: Products;
  productIdsInOrder: number[];
}

/** By name as the characters come, capitals first; products of one name by their number. */
const inOrder =
  (products: Products) =>
  (a: number, b: number): number => {
    const [first = '', second = ''] = [products[a]?.productName, products[b]?.productName];
    return first < second ? -1 : first > second ? 1 : a - b;
  };

/** The order after some products came or changed. All others stand in order already, which makes sorting cheap. */
function orderWith({ products: before, productIdsInOrder }: ProductList, products: Products, ids: number[]): number[] {
  const moved = new Set(ids.filter((id) => before[id]?.productName !== products[id]?.productName));
  if (moved.size === 0) return productIdsInOrder;
  return [...productIdsInOrder.filter((id) => !moved.has(id)), ...moved].sort(inOrder(products));
}

export function productListOf(list: readonly Product[]): ProductList {
  const products = objectFromList(list, 'productId');
  return { products, productIdsInOrder: list.map(({ productId }) => productId).sort(inOrder(products)) };
}

/** Lays loaded products over the list, under the names that the screens show. */
export function withProducts(list: ProductList, loaded: readonly Product[], useFullName: boolean): ProductList {
  if (loaded.length === 0) return list;
  const products: Record<number, Product> = { ...list.products };
  for (const product of loaded) {
    products[product.productId] = {
      ...product,
      productName: getProductName(product, useFullName),
      productOriginalName: product.productName,
    };
  }
  const ids = loaded.map(({ productId }) => productId);
  return { products, productIdsInOrder: orderWith(list, products, ids) };
}
