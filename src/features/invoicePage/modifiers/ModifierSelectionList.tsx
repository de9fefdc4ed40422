import type { ReactNode } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { CheckMark } from '@/components/controls/CheckMark';
import { Icon } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { MODIFIER_EXTRA_TYPE, MODIFIER_NOTE_TYPE } from '@/core/constants/codes';
import { moneyText } from '@/core/utils/money';
import { isModifierLocked } from '@/features/catalog/rules/modifierChoice';
import { TYPED_NOTE } from '@/features/catalog/rules/modifierItems';
import type { ModifierGroup, ModifierItem, SelectedModifiers } from '@/features/catalog/types';
import type { RowModifier } from '@/features/invoice/types';
import { isRightToLeft } from '@/translations/direction';
import { useTranslate } from '@/translations/useTranslate';
import { changeItem, findChosen, hasRoom, toggleItem } from './rules/choosing';

export interface ModifierSelectionListProps {
  modifiers: readonly ModifierGroup[];
  selectedModifiers: SelectedModifiers;
  /** The product is being sold now; else a row that stands on the bill is changed. */
  isProductAdd: boolean;
  /** What the row has already. */
  addedRowModifiers?: readonly RowModifier[];
  /** By the side dish's row: one that was paid for, or sent, must stay. */
  canRemoveSideRow?: (rowId: number) => boolean;
  onSelectionChange: (change: (selected: SelectedModifiers) => SelectedModifiers) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  groups: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[50] },
  header: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'left',
    gap: sizing.spacing[20],
    marginBottom: 8,
    color: colors.font.primary,
  },
  limits: { display: 'flex', gap: sizing.spacing[20] },
  items: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
  item: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[20],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.sm,
    paddingInlineEnd: sizing.spacing[30],
    background: colors.selection.background,
  },
  chosen: { borderColor: colors.selection.selectedBorder, background: colors.selection.selectedBackground },
  locked: { opacity: 0.6 },
  press: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    gap: sizing.spacing[30],
    minWidth: 0,
    minHeight: 52,
    paddingInlineStart: sizing.spacing[30],
    [PRESSED]: { opacity: 0.6 },
  },
  name: { flex: 1, minWidth: 0 },
  note: { flex: 1 },
  noteMark: { paddingInlineStart: sizing.spacing[30] },
}));

interface ItemProps extends Omit<ModifierSelectionListProps, 'modifiers'> {
  group: ModifierGroup;
  item: ModifierItem;
}

/** How many of a side dish go with one of the product. */
function QuantityOf({ group, item, selectedModifiers, onSelectionChange, quantity }: ItemProps & { quantity: number }) {
  const add = (by: 1 | -1) =>
    onSelectionChange((selected) => changeItem(selected, item, (held) => ({ quantity: (held.quantity ?? 1) + by })));
  const label = item.productName ?? '';
  return (
    <>
      {quantity > 1 && (
        <RoundIconButton
          icon="remove"
          size="small"
          translateLabel={false}
          label={`${label} -1`}
          onPress={() => add(-1)}
        />
      )}
      <ThemedText fontWeight={600}>{quantity}x</ThemedText>
      {hasRoom(selectedModifiers, group) && (
        <RoundIconButton icon="add" size="small" translateLabel={false} label={`${label} +1`} onPress={() => add(1)} />
      )}
    </>
  );
}

/** A wish that the waiter types; whoever begins to type has chosen it. */
function TypedNote({
  group,
  item,
  onSelectionChange,
  selectedModifiers,
  autoFocus,
}: ItemProps & { autoFocus: boolean }) {
  const styles = useStyles();
  const type = (noteText: string) =>
    onSelectionChange((selected) => {
      const chosen = findChosen(selected, item) ? selected : toggleItem(selected, group, item);
      return changeItem(chosen, item, () => ({ noteText }));
    });
  return (
    <TextInput
      label="labels.modifiers.enterCustomNote"
      value={findChosen(selectedModifiers, item)?.noteText ?? ''}
      onTextChange={(_property, text) => type(text)}
      autoFocus={autoFocus}
      style={styles.note}
    />
  );
}

function Item(props: ItemProps & { autoFocus: boolean }) {
  const styles = useStyles();
  const { group, item, selectedModifiers, onSelectionChange, isProductAdd } = props;
  const { addedRowModifiers = [], canRemoveSideRow = () => true } = props;
  const chosen = findChosen(selectedModifiers, item);
  const isLocked = isModifierLocked(group, item, { isProductAdd, addedRowModifiers, canRemoveSideRow });
  const isExtra = group.type === MODIFIER_EXTRA_TYPE;
  const mark = <CheckMark checked={!!chosen} disabled={isLocked} round={!group.multiSelect} />;
  const toggle = () => onSelectionChange((selected) => toggleItem(selected, group, item));
  const frame = (content: ReactNode) => (
    <li className={cx(styles.item, !!chosen && styles.chosen, isLocked && styles.locked)}>{content}</li>
  );
  if (item.id === TYPED_NOTE) {
    return frame(
      <>
        <Pressable style={styles.noteMark} aria-hidden tabIndex={-1} onPress={toggle}>
          {mark}
        </Pressable>
        <TypedNote {...props} />
      </>,
    );
  }
  return frame(
    <>
      <Pressable
        style={styles.press}
        role={group.multiSelect ? 'checkbox' : 'radio'}
        aria-checked={!!chosen}
        disabled={isLocked}
        onPress={toggle}
        testID={`modifier-${item.id}`}
      >
        {mark}
        <ThemedText fontWeight={600} lineHeight={1.2} numberOfLines={3} style={styles.name}>
          {item.productName ?? item.noteText}
        </ThemedText>
      </Pressable>
      {isExtra && group.multiSelect && chosen && !isLocked && <QuantityOf {...props} quantity={chosen.quantity ?? 1} />}
      {isExtra && <ThemedText accent="secondary">{moneyText(item.price)}</ThemedText>}
    </>,
  );
}

const isLimit = (limit: number | null | undefined): limit is number => limit !== null && limit !== undefined;

/** Of texts that are read one after the other. */
const directionOf = (text: string) => (isRightToLeft(text) ? 'rtl' : 'ltr');

function GroupHeader({ type, groupName, headerText, multiSelect, minLimit, maxLimit }: ModifierGroup) {
  const styles = useStyles();
  const translate = useTranslate();
  const limits = [
    multiSelect && isLimit(minLimit) ? translate('labels.modifiers.minLimit', { minLimit }) : [],
    multiSelect && isLimit(maxLimit) ? translate('labels.modifiers.maxLimit', { maxLimit }) : [],
  ].flat();
  return (
    <div className={styles.header} dir={directionOf(groupName)}>
      {type === MODIFIER_NOTE_TYPE && <Icon name="comment" size={16} />}
      <ThemedText as="h3" size="lg" fontWeight={600}>
        {groupName}
      </ThemedText>
      {headerText && <ThemedText accent="secondary">{headerText}</ThemedText>}
      {limits.length > 0 && (
        <div className={styles.limits} dir={directionOf(limits.join())}>
          {limits.map((limit) => (
            <ThemedText key={limit} size="sm" accent="secondary">
              {limit}
            </ThemedText>
          ))}
        </div>
      )}
    </div>
  );
}

/** The side dishes and wishes that go with a product, group by group. */
export function ModifierSelectionList({ modifiers, ...props }: ModifierSelectionListProps) {
  const styles = useStyles();
  const isOnlyOne = modifiers.length === 1 && modifiers[0]?.data?.length === 1;
  return (
    <div className={styles.groups}>
      {modifiers.map((group) => (
        <section key={group.id}>
          <GroupHeader {...group} />
          <ul className={styles.items}>
            {group.data?.map((item) => (
              <Item key={item.id} {...props} group={group} item={item} autoFocus={isOnlyOne} />
            ))}
          </ul>
        </section>
      ))}
    </div>
  );
}
