import { takesOne } from '@/features/catalog/rules/modifierChoice';
import type { ChosenModifier, ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { isSideDish } from '@/features/invoice/rules/rows';
import type { RowModifier } from '@/features/invoice/types';

interface SideOffer {
  /** The groups from which the waiter has chosen. */
  groups: readonly ModifierGroup[];
  selected: SelectedModifiers;
  /** By the side dish's row: one that was paid for, or sent, must stay. */
  canRemoveSideRow: (rowId: number) => boolean;
}

/** What makes the side dishes of a row those that were chosen. */
export interface SidePlan {
  /** Of side dishes that are taken off. */
  removed: RowModifier[];
  /** All that stays, with its new quantities. */
  kept: RowModifier[];
  /** Those of them that are taken more or less often now. */
  recounted: RowModifier[];
  added: ChosenModifier[];
}

/**
 * What wasn't offered was not taken off by anybody, unless the guest has something else in its place: it stays, and can be
 * deleted by itself.
 */
function isTakenOff(link: RowModifier, { groups, selected, canRemoveSideRow }: SideOffer): boolean {
  const group = groups.find(({ id }) => id === link.headerId);
  const chosen = selected[link.headerId] ?? [];
  if (!group || chosen.some(({ id }) => id === link.rowId)) return false;
  const wasOffered = !!group.data?.some(({ id }) => id === link.rowId);
  const isReplaced = takesOne(group) && chosen.length > 0;
  return (wasOffered || isReplaced) && (!link.invoiceRowId || canRemoveSideRow(link.invoiceRowId));
}

export function planSides(links: readonly RowModifier[], offer: SideOffer): SidePlan {
  const { groups, selected } = offer;
  const removed = links.filter((link) => isSideDish(link) && isTakenOff(link, offer));
  const recounted: RowModifier[] = [];
  const kept = links.flatMap((link): RowModifier | [] => {
    if (removed.includes(link)) return [];
    const chosen = isSideDish(link) ? selected[link.headerId]?.find(({ id }) => id === link.rowId) : undefined;
    if (!chosen || (chosen.quantity ?? 1) === (link.quantity ?? 1)) return link;
    const changed = { ...link, quantity: chosen.quantity };
    recounted.push(changed);
    return changed;
  });
  const added = groups.flatMap((group) => {
    const held = kept.filter((link) => isSideDish(link) && link.headerId === group.id);
    // What must stay can't be replaced.
    if (takesOne(group) && held.length > 0) return [];
    return (selected[group.id] ?? []).filter(({ id }) => !held.some(({ rowId }) => rowId === id));
  });
  return { removed, kept, recounted, added };
}
