/*
 * Draws the sign of a choice and takes no press itself; `CheckRow` and `Checkbox` put it inside
 * the element that does. The props pick the classes for shape, fill and error, and then one of
 * three contents: a check, a cross or an empty span that holds the place of an icon.
 */
import { Icon } from '../icons/Icon';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

interface CheckMarkProps {
  checked: boolean;
  disabled?: boolean;
  error?: boolean;
  /** One choice out of several, as opposed to on or off. */
  round?: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  mark: {
    display: 'flex',
    flexShrink: 0,
    border: `2px solid ${colors.border.enabledStroke}`,
    borderRadius: sizing.borderRadius.sm,
    color: colors.font.white,
  },
  round: { borderRadius: 50 },
  checked: { borderColor: colors.backgroundColors.primaryDark, background: colors.general.active },
  checkedDisabled: {
    borderColor: colors.button.primary.disabledBorder,
    background: colors.button.primary.disabledBackground,
  },
  error: { borderColor: colors.font.error },
  empty: { width: sizing.iconSize.sm, height: sizing.iconSize.sm },
}));

/** The box or circle of a choice; the row around it is what gets pressed. */
export function CheckMark({ checked, disabled = false, error = false, round = false }: CheckMarkProps) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  // Only an unchecked, disabled box is crossed out. With `checked` false and `disabled` true, a
  // box gets the cross, while a round mark falls through to the empty span. The three conditions
  // below exclude each other, so exactly one content is drawn.
  const isCrossed = !checked && disabled && !round;
  return (
    <span
      className={cx(
        styles.mark,
        round && styles.round,
        checked && (disabled ? styles.checkedDisabled : styles.checked),
        error && styles.error,
      )}
    >
      {checked && <Icon name="check" />}
      {isCrossed && <Icon name="close" color={colors.font.secondary} />}
      {!checked && !isCrossed && <span className={styles.empty} />}
    </span>
  );
}
