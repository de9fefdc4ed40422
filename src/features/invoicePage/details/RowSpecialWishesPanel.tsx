import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { removeWish } from '@/features/billing/ordering/operations/changeWishes';
import { wishesOf } from '@/features/billing/ordering/rules/wishes';
import type { ModifierGroup } from '@/features/catalog/types';
import type { InvoiceRow } from '@/features/invoice/types';
import { DetailSection } from './DetailSection';
import { WishesModal } from './WishesModal';

interface RowSpecialWishesPanelProps {
  row: InvoiceRow;
  /** The wishes that the shop offers with the product. */
  groups: readonly ModifierGroup[];
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  wish: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[20],
    minHeight: 44,
    color: colors.font.primaryMuted,
  },
  text: { flex: 1, minWidth: 0 },
}));

/** What the kitchen is asked for with a row. */
export function RowSpecialWishesPanel({ row, groups }: RowSpecialWishesPanelProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const [isChoosing, choose] = useState(false);
  const wishes = wishesOf(row);
  const isReturned = !!row.originalDocRowId;
  const button = !isReturned && (
    <Button
      type="secondary"
      size="medium"
      leftIcon={wishes.length > 0 ? 'edit' : 'add'}
      label={wishes.length > 0 ? 'labels.editSpecialWish' : 'labels.addSpecialWish'}
      onPress={() => choose(true)}
      testID="add-special-wish-button"
    />
  );
  return (
    <DetailSection title="labels.specialWish" button={button}>
      {wishes.length === 0 && <TranslatedText value="labels.noSpecialRequests2" size="sm" fontStyle="italic" />}
      {wishes.map(({ rowId, noteText }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two wishes may read the same
        <div key={`${at} ${noteText}`} className={styles.wish}>
          <Icon name="comment" />
          <ThemedText style={styles.text}>{noteText}</ThemedText>
          {!isReturned && (
            <RoundIconButton
              type="flat"
              icon="delete-outline"
              label="labels.button.delete"
              onPress={() => dispatch(removeWish(row, at))}
              testID={`remove-special-wish-button${rowId}`}
            />
          )}
        </div>
      ))}
      {isChoosing && <WishesModal row={row} groups={groups} onClose={() => choose(false)} />}
    </DetailSection>
  );
}
