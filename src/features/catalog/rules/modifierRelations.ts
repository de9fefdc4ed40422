import type { ModifierRelations } from '../stateTypes';

/** The key of the groups that are offered with every product. */
export const WITH_EVERY_PRODUCT = 'notProductRelated';

/** The relations without some modifier groups; lists that held none of them stay as they are. */
export function withoutGroups(relations: ModifierRelations, groups: readonly unknown[]): ModifierRelations {
  const gone = new Set(groups);
  const touched = Object.entries(relations).filter(([, offered]) => offered?.some((group) => gone.has(group)));
  if (touched.length === 0) return relations;
  const changed = touched.map(([product, offered]) => [product, offered.filter((group) => !gone.has(group))]);
  return { ...relations, ...Object.fromEntries(changed) };
}

interface DeletedRelation {
  uniqueid2: number;
  productid?: number | null;
}

/** One product no longer offers one group. */
export function withoutRelation(relations: ModifierRelations, { uniqueid2, productid }: DeletedRelation) {
  const product = productid ?? WITH_EVERY_PRODUCT;
  const offered = Object.hasOwn(relations, product) ? relations[product] : undefined;
  if (!offered?.includes(uniqueid2)) return relations;
  return { ...relations, [product]: offered.filter((group) => group !== uniqueid2) };
}
