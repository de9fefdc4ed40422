import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { MODIFIER_EXTRA_TYPE } from '@/core/constants/codes';
import { areModifierRequirementsFulfilled, getDefaultSelectedModifiers } from '@/features/catalog/rules/modifierChoice';
import type { ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import type { RowModifier } from '@/features/invoice/types';
import type { ModifierSelectionListProps } from './ModifierSelectionList';
import { ModifierSelectionList } from './ModifierSelectionList';

interface ModifiersModalProps
  extends Pick<ModifierSelectionListProps, 'modifiers' | 'isProductAdd' | 'addedRowModifiers' | 'canRemoveSideRow'> {
  onClose: () => void;
  onSubmit: (selected: SelectedModifiers) => void;
  primaryDisabled?: boolean;
}

/** What a row has already; what is no longer offered isn't shown. */
function selectionOfRow(groups: readonly ModifierGroup[], links: readonly RowModifier[]): SelectedModifiers {
  const selected: SelectedModifiers = {};
  for (const { headerId, rowId, noteText, quantity } of links) {
    const item = groups.find(({ id }) => id === headerId)?.data?.find(({ id }) => id === rowId);
    if (!item) continue;
    const chosen = { ...item, noteText: noteText || item.noteText, quantity: quantity ?? 1 };
    selected[headerId] = [...(selected[headerId] ?? []), chosen];
  }
  return selected;
}

function titleOf(groups: readonly ModifierGroup[], isProductAdd: boolean) {
  if (isProductAdd || !groups[0]) return 'labels.modifiers.modalTitle';
  return groups[0].type === MODIFIER_EXTRA_TYPE ? 'labels.modifiers.changeSideDishes' : 'labels.addSpecialWish';
}

/** Side dishes or wishes of a row that stands on the bill. It is there while it is open. */
export function ModifiersModal({ modifiers, isProductAdd, addedRowModifiers = [], ...dialog }: ModifiersModalProps) {
  const [selected, setSelected] = useState(() =>
    isProductAdd ? getDefaultSelectedModifiers(modifiers) : selectionOfRow(modifiers, addedRowModifiers),
  );
  return (
    <ConfirmModal
      visible
      dismissable="byKey"
      title={titleOf(modifiers, isProductAdd)}
      onClose={dialog.onClose}
      onSecondaryPress={dialog.onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={() => {
        dialog.onSubmit(selected);
        dialog.onClose();
      }}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={dialog.primaryDisabled || !areModifierRequirementsFulfilled(modifiers, selected, isProductAdd)}
    >
      <ModifierSelectionList
        modifiers={modifiers}
        selectedModifiers={selected}
        isProductAdd={isProductAdd}
        addedRowModifiers={addedRowModifiers}
        canRemoveSideRow={dialog.canRemoveSideRow}
        onSelectionChange={setSelected}
      />
    </ConfirmModal>
  );
}
