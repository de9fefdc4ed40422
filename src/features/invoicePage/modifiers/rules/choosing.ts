import { takesOne } from '@/features/catalog/rules/modifierChoice';
import type { ChosenModifier, ModifierGroup, ModifierItem, SelectedModifiers } from '@/features/catalog/types';

export const findChosen = (
  selected: SelectedModifiers,
  { modifierId, id }: Pick<ModifierItem, 'modifierId' | 'id'>,
): ChosenModifier | undefined => selected[modifierId]?.find((item) => item.id === id);

/** Whether more of the group's side dishes may be taken. */
export const hasRoom = (selected: SelectedModifiers, { id, maxLimit }: ModifierGroup): boolean =>
  maxLimit === null ||
  maxLimit === undefined ||
  (selected[id] ?? []).reduce((sum, { quantity }) => sum + (quantity || 1), 0) < maxLimit;

/** A press on an item: it is chosen, in the place of the one before where only one may be, or taken back. */
export function toggleItem(selected: SelectedModifiers, group: ModifierGroup, item: ModifierItem): SelectedModifiers {
  const held = selected[group.id] ?? [];
  if (held.some(({ id }) => id === item.id))
    return { ...selected, [group.id]: held.filter(({ id }) => id !== item.id) };
  const chosen: ChosenModifier = { ...item, quantity: item.productId ? 1 : null };
  return { ...selected, [group.id]: takesOne(group) ? [chosen] : [...held, chosen] };
}

/** Lays fields over an item that is chosen. */
export const changeItem = (
  selected: SelectedModifiers,
  { modifierId, id }: ModifierItem,
  change: (item: ChosenModifier) => Partial<ChosenModifier>,
): SelectedModifiers => ({
  ...selected,
  [modifierId]: (selected[modifierId] ?? []).map((item) => (item.id === id ? { ...item, ...change(item) } : item)),
});
