/*
 * Draws one entry of a menu as a button that is placed absolutely within its list. Whether it is
 * an action or one of several choices follows from `selected` being undefined or a boolean. The
 * button stays out of the tab order, and `active` alone shows where the keyboard is.
 */
import type { ButtonHTMLAttributes, Ref } from 'react';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

export interface MenuOption<V extends string | number, Label extends string = string> {
  /**
   * Has to be unique within a menu, as it is also the row's key and the end of its default test
   * id.
   */
  value: V;
  label: Label;
  icon?: IconName;
  disabled?: boolean;
  testID?: string;
}

/**
 * In pixels. The list adds the padding and the borders of `item` to it to estimate a row's height,
 * so a change to those belongs in both places.
 */
export const MENU_LINE_HEIGHT = 24;

interface MenuItemProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  ref: Ref<HTMLButtonElement>;
  option: MenuOption<string | number>;
  /** Undefined in a menu of things to do, where nothing is chosen. */
  selected: boolean | undefined;
  /** The keyboard stands here. */
  active: boolean;
}

/**
 * The transparent border takes its room in every state, so selecting an entry changes the colour
 * but not the height.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  item: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: '100%',
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: sizing.spacing[40],
    border: '1px solid transparent',
    borderRadius: sizing.borderRadius.sm,
    color: colors.dropdown.elementText,
    [PRESSED]: { background: colors.dropdown.pressedBackground },
    '&:disabled': { opacity: 0.4, background: 'none' },
  },
  active: { background: colors.dropdown.pressedBackground },
  selected: {
    background: colors.dropdown.selectedBackground,
    borderColor: colors.dropdown.selectedBorder,
    color: colors.dropdown.selectedText,
    [PRESSED]: { background: colors.dropdown.selectedBorder },
  },
  label: { flex: 1, lineHeight: `${MENU_LINE_HEIGHT}px` },
}));

export function MenuItem({ option, selected, active, ...button }: MenuItemProps) {
  const styles = useStyles();
  return (
    <button
      {...button}
      {...(selected === undefined ? { role: 'menuitem' } : { role: 'menuitemradio', 'aria-checked': selected })}
      type="button"
      tabIndex={-1}
      disabled={option.disabled}
      data-testid={option.testID ?? `dropdown-item-${option.value}`}
      className={cx(styles.item, active && styles.active, selected && styles.selected)}
    >
      {option.icon && <Icon name={option.icon} />}
      <ThemedText accent="inherit" fontWeight={600} style={styles.label}>
        {option.label}
      </ThemedText>
      {selected && <Icon name="check" />}
    </button>
  );
}
