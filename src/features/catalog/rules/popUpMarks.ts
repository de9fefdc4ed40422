import type { ModifierGroups, ModifierRelations, Products } from '../stateTypes';

/** Marks the products that ask for side dishes or wishes as soon as they are sold. */
export function withPopUpMarks(products: Products, groups: ModifierGroups, relations: ModifierRelations): Products {
  const asking = Object.keys(relations).flatMap((productId) => {
    const product = products[Number(productId)];
    const asks = relations[productId]?.some((group) => groups[group]?.autoPopup);
    return product && asks && !product.askModifiersOnAdd ? { ...product, askModifiersOnAdd: true } : [];
  });
  if (asking.length === 0) return products;
  return { ...products, ...Object.fromEntries(asking.map((product) => [product.productId, product])) };
}
