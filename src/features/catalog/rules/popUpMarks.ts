import type { ModifierGroups, ModifierRelations, Products } from '../stateTypes';

/** What the marks of these products were last worked out from: most data loads change none of it. */
const marked = new WeakMap<Products, readonly [ModifierGroups, ModifierRelations]>();

function findAsking(groups: ModifierGroups, relations: ModifierRelations): ReadonlySet<number> {
  const asks = (productId: string) => relations[productId]?.some((group) => groups[group]?.autoPopup);
  return new Set(Object.keys(relations).filter(asks).map(Number));
}

/** Marks the products, and only those, that ask for side dishes or wishes as soon as they are sold. */
export function withPopUpMarks(products: Products, groups: ModifierGroups, relations: ModifierRelations): Products {
  const [lastGroups, lastRelations] = marked.get(products) ?? [];
  if (groups === lastGroups && relations === lastRelations) return products;
  const asking = findAsking(groups, relations);
  const changed = Object.values(products).flatMap((product): [number, Products[number]][] => {
    const { productId, askModifiersOnAdd = false } = product;
    const asks = asking.has(productId);
    return asks === askModifiersOnAdd ? [] : [[productId, { ...product, askModifiersOnAdd: asks || undefined }]];
  });
  const after = changed.length > 0 ? { ...products, ...Object.fromEntries(changed) } : products;
  marked.set(after, [groups, relations]);
  return after;
}
