/*
 * Draws one pressable row of a picking list: an optional icon, a column of texts, and a mark at
 * the end that tells whether the row is selected. The row holds no selection of its own. A press
 * only calls `onSelect`, and the look changes once the owner passes a new `selected`, which drives
 * the colours, the mark and `aria-pressed` together.
 */
import type { ReactNode } from 'react';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import type { PressableProps } from '../press/Pressable';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

/**
 * `title`, `onPress` and `children` of the Pressable are taken out because the row gives them its
 * own meaning: a press is reported as `onSelect`, and the content is built from the props below.
 */
type SelectableListItemProps = Omit<PressableProps, 'title' | 'onSelect' | 'onPress' | 'children'> & {
  selected?: boolean;
  onSelect?: () => void;
  /** Both texts are ready to be shown. */
  title: string;
  subtitle?: string;
  /** Further facts, below the texts. */
  details?: ReactNode;
  /**
   * Stands on the title's line, inside the pressable row and not beside it.
   */
  titleActions?: ReactNode;
  icon?: IconName;
  iconColor?: string;
  /** Draws a row of tags above the title. */
  chipRenderer?: () => ReactNode;
  /** Draws the end of the row in place of the mark. */
  customRightIconRenderer?: (selected: boolean) => ReactNode;
  /**
   * Leaves the end of an unselected row empty, while a selected one keeps its mark. It changes
   * nothing when `customRightIconRenderer` is given, as that replaces the mark in both states.
   */
  hideUnselectedMarker?: boolean;
  /** Takes no presses, and looks as if it did. */
  disableInteractions?: boolean;
  titleStyles?: string;
};

/**
 * `minWidth: 0` lets the texts become narrower than their content, so a long title doesn't push
 * the mark out of the row; the icon's box doesn't shrink.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => {
  const { selection } = colors;
  return {
    row: {
      display: 'flex',
      alignItems: 'center',
      gap: sizing.spacing[30],
      border: `1px solid ${selection.border}`,
      borderRadius: sizing.borderRadius.sm,
      width: '100%',
      minHeight: 56,
      padding: `${sizing.spacing[25]}px ${sizing.spacing[40]}px`,
      background: selection.background,
      [PRESSED]: { borderColor: selection.pressedBorder, background: selection.pressedBackground },
    },
    selected: { borderColor: selection.selectedBorder, background: selection.selectedBackground },
    disabled: { background: colors.backgroundColors.body },
    icon: {
      display: 'flex',
      flexShrink: 0,
      borderRadius: 50,
      padding: sizing.spacing[20],
      background: selection.iconBackground,
      color: selection.icon,
    },
    iconSelected: { color: selection.selectedText },
    texts: { flex: 1, minWidth: 0 },
    title: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  };
});

function Marker({ selected }: { selected: boolean }) {
  const { colors, sizing } = useAppTheme();
  return selected ? (
    <Icon name="check-circle" color={colors.general.active} />
  ) : (
    <Icon name="checkbox-blank-circle-outline" size={sizing.iconSize.xs} color={colors.border.enabledStroke} />
  );
}

/** A row of the lists from which one or several entries are picked. */
export function SelectableListItem({
  selected = false,
  onSelect,
  title,
  subtitle,
  details,
  titleActions,
  icon,
  iconColor,
  chipRenderer,
  customRightIconRenderer,
  hideUnselectedMarker = false,
  disabled = false,
  disableInteractions = false,
  style,
  titleStyles,
  testID,
  ...pressable
}: SelectableListItemProps) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  // With `selected` false and `hideUnselectedMarker` true this is `false`, for which React draws
  // nothing.
  const marker = (selected || !hideUnselectedMarker) && <Marker selected={selected} />;
  // The passed-on props come first, so that the row's own ones win. `disabled` and
  // `disableInteractions` both stop the presses, but only `disabled` adds the style of a disabled
  // row.
  return (
    <Pressable
      {...pressable}
      aria-pressed={selected}
      disabled={disabled || disableInteractions}
      style={cx(styles.row, selected && styles.selected, disabled && styles.disabled, style)}
      onPress={onSelect}
      testID={testID}
    >
      {icon && (
        <span className={cx(styles.icon, selected && styles.iconSelected)}>
          <Icon name={icon} color={iconColor} />
        </span>
      )}
      <span className={styles.texts}>
        {chipRenderer?.()}
        <span className={styles.title}>
          <ThemedText
            fontWeight={600}
            accent={selected ? colors.selection.selectedText : 'primary'}
            style={titleStyles}
            testID={testID && `${testID}-title`}
          >
            {title}
          </ThemedText>
          {titleActions}
        </span>
        {subtitle && (
          <ThemedText size="sm" accent="primaryMuted">
            {subtitle}
          </ThemedText>
        )}
        {details}
      </span>
      {customRightIconRenderer ? customRightIconRenderer(selected) : marker}
    </Pressable>
  );
}
