import type { ModifierGroups, ModifierRelations, Products } from '../stateTypes';
import type { Product } from '../types';

/** Marks the products, and only those, that ask for side dishes or wishes as soon as they are sold. */
export function withPopUpMarks(products: Products, groups: ModifierGroups, relations: ModifierRelations): Products {
  const asks = ({ productId }: Product) => relations[productId]?.some((group) => groups[group]?.autoPopup) || undefined;
  const changed = Object.values(products).filter((product) => product.askModifiersOnAdd !== asks(product));
  if (changed.length === 0) return products;
  const marked = changed.map((product) => [product.productId, { ...product, askModifiersOnAdd: asks(product) }]);
  return { ...products, ...Object.fromEntries(marked) };
}
