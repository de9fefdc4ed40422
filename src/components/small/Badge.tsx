/*
 * Draws a small tag with an optional icon and label. `lookOf` picks the two colours for a type or
 * for the disabled state, `useStyles` builds the classes from them, and `Badge` puts the same
 * content into a plain `span` or, when there is an `onPress`, into a `Pressable`.
 */
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { touchTarget } from '../press/touchTarget';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { Theme } from '../theme/theme';

type BadgeType = 'default' | 'primary' | 'warning' | 'success' | 'error';

interface BadgeProps {
  /** Ready to be shown. */
  label?: string;
  type?: BadgeType;
  /**
   * Changes the icon only, 'md' for 'medium' and 'xs' for 'small'; the label keeps its size.
   */
  size?: 'small' | 'medium';
  icon?: IconName;
  onPress?: () => void;
  disabled?: boolean;
  style?: string;
  /**
   * The label gets it with a suffix: 'state' on the badge gives 'state-text' on its text.
   */
  testID?: string;
}

/**
 * There is no default case, so a new `BadgeType` needs a case of its own here.
 */
function lookOf({ colors }: Theme, look: BadgeType | 'disabled'): { background: string; text: string } {
  const { backgroundColors, font, badge } = colors;
  switch (look) {
    case 'default':
      return { background: 'transparent', text: font.primaryMuted };
    case 'disabled':
      return { background: backgroundColors.gray, text: font.secondary };
    case 'primary':
      return { background: backgroundColors.secondaryOnBody, text: font.link };
    case 'warning':
      return badge;
    case 'success':
      return { background: backgroundColors.successLight, text: font.onSuccessLightBackground };
    case 'error':
      return { background: backgroundColors.errorLight, text: font.error };
  }
}

/**
 * The border is there in each look, transparent unless disabled, so a badge keeps its outer size
 * when its state changes.
 */
const useStyles = makeThemedStyles((theme, look: BadgeType | 'disabled') => {
  const { spacing } = theme.sizing;
  const { background, text } = lookOf(theme, look);
  return {
    badge: {
      display: 'inline-flex',
      alignItems: 'center',
      gap: spacing[10],
      border: `1px solid ${look === 'disabled' ? theme.colors.border.light : 'transparent'}`,
      borderRadius: 50,
      maxWidth: '100%',
      padding: `${spacing[10]}px ${spacing[20]}px`,
      background,
      color: text,
    },
    pressable: { ...touchTarget, [PRESSED]: { opacity: 0.5 } },
  };
});

/** A small tag that tells the state of something in a list. */
export function Badge({
  label = '',
  type = 'default',
  size = 'small',
  icon,
  onPress,
  disabled = false,
  style,
  testID,
}: BadgeProps) {
  // `disabled` wins over `type`: a disabled 'error' badge is gray, also without an `onPress`.
  const styles = useStyles(disabled ? 'disabled' : type);
  const { sizing } = useAppTheme();
  const content = (
    <>
      {icon && <Icon name={icon} size={sizing.iconSize[size === 'medium' ? 'md' : 'xs']} />}
      {label && (
        <ThemedText size="xs" fontWeight={600} accent="inherit" numberOfLines={1} testID={testID && `${testID}-text`}>
          {label}
        </ThemedText>
      )}
    </>
  );
  if (!onPress) {
    return (
      <span className={cx(styles.badge, style)} data-testid={testID}>
        {content}
      </span>
    );
  }
  return (
    <Pressable disabled={disabled} style={cx(styles.badge, styles.pressable, style)} onPress={onPress} testID={testID}>
      {content}
    </Pressable>
  );
}
