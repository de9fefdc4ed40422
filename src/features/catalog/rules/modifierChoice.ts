import { MODIFIER_EXTRA_TYPE } from '@/core/constants/codes';
import type { RowModifier } from '@/features/invoice/types';
import type { ChosenModifier, ModifierGroup, ModifierItem, SelectedModifiers } from '../types';

/** What is chosen already when a product is sold. */
export function getDefaultSelectedModifiers(groups: readonly ModifierGroup[]): SelectedModifiers {
  const chosen = groups.flatMap(({ id, type, autoPopup, defaultItemId, data }): [number, ChosenModifier[]][] => {
    const item = autoPopup && defaultItemId ? data?.find((candidate) => candidate.id === defaultItemId) : undefined;
    return item ? [[id, [{ ...item, quantity: type === MODIFIER_EXTRA_TYPE ? 1 : null }]]] : [];
  });
  return Object.fromEntries(chosen);
}

/** In such a group another choice takes the place of the first. */
export const takesOne = ({ multiSelect, maxLimit }: ModifierGroup): boolean => !multiSelect || maxLimit === 1;

/** A wish counts as one, a side dish as often as it was taken. */
const countOf = (chosen: readonly ChosenModifier[]): number =>
  chosen.reduce((sum, { quantity }) => sum + (quantity || 1), 0);

/**
 * Whether the choice keeps to the groups' limits. The least number is asked for when the product is sold, not when its
 * row is changed later; groups with one choice may stay without any.
 */
export const areModifierRequirementsFulfilled = (
  groups: readonly ModifierGroup[],
  selected: SelectedModifiers,
  isProductAdd: boolean,
): boolean =>
  groups.every(({ id, multiSelect, minLimit, maxLimit }) => {
    if (!multiSelect) return true;
    const count = countOf(selected[id] ?? []);
    if (isProductAdd && minLimit && count < minLimit) return false;
    return maxLimit === null || maxLimit === undefined || count <= maxLimit;
  });

interface RowChoices {
  isProductAdd: boolean;
  /** The side dishes and wishes that the row has. */
  addedRowModifiers: readonly RowModifier[];
  /** By the side dish's row: one that was paid for, or sent, must stay. */
  canRemoveSideRow: (rowId: number) => boolean;
}

/** Whether an item can't be chosen or taken back, because its group holds a side dish that must stay. */
export function isModifierLocked(group: ModifierGroup, item: ModifierItem, choices: RowChoices): boolean {
  if (choices.isProductAdd || group.type !== MODIFIER_EXTRA_TYPE) return false;
  return choices.addedRowModifiers.some(
    ({ headerId, rowId, invoiceRowId }) =>
      headerId === group.id &&
      (rowId === item.id || takesOne(group)) &&
      invoiceRowId !== null &&
      !choices.canRemoveSideRow(invoiceRowId),
  );
}
