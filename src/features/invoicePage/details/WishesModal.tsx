import { useMemo } from 'react';
import { MODIFIER_NOTE_TYPE } from '@/core/constants/codes';
import { useDispatch } from '@/core/store/hooks';
import { chooseWishes } from '@/features/billing/ordering/operations/changeWishes';
import { asOffered, OWN_WISH, wishesOf } from '@/features/billing/ordering/rules/wishes';
import { TYPED_NOTE } from '@/features/catalog/rules/modifierItems';
import type { ModifierGroup } from '@/features/catalog/types';
import type { InvoiceRow } from '@/features/invoice/types';
import { useTranslate } from '@/translations/useTranslate';
import { ModifiersModal } from '../modifiers/ModifiersModal';

interface WishesModalProps {
  row: InvoiceRow;
  /** The wishes that the shop offers with the product; something else can always be typed. */
  groups: readonly ModifierGroup[];
  onClose: () => void;
}

/** Asks what the guest wants of a row. It is there while it is open. */
export function WishesModal({ row, groups, onClose }: WishesModalProps) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const offered = useMemo((): readonly ModifierGroup[] => {
    const typed = {
      id: OWN_WISH,
      type: MODIFIER_NOTE_TYPE,
      groupName: translate('labels.specialWish'),
      selectionOrder: 0,
      modifierRows: [],
      data: [{ id: TYPED_NOTE, modifierId: OWN_WISH }],
    };
    return [typed, ...groups];
  }, [groups, translate]);
  return (
    <ModifiersModal
      modifiers={offered}
      isProductAdd={false}
      addedRowModifiers={asOffered(wishesOf(row), offered)}
      onSubmit={(selected) => dispatch(chooseWishes(row, offered, selected))}
      onClose={onClose}
    />
  );
}
