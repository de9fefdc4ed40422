/*
 * Renders a tile with an icon over a label, in colours that depend on the theme and the action
 * type. `lookOf` picks the colours, `useStyles` turns them into class names, and the component
 * combines those with its layout flags. A press first passes the check for a double press and then
 * goes to one of two handlers, depending on `disabled`. The hint stands below the tile and outside
 * the pressable part, so touching it triggers nothing.
 */
import type { PlainTranslationKey } from '@/translations/key';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { isSecondHalf } from '../press/doublePress';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { Theme } from '../theme/theme';

export const ActionButtonType = { Regular: 0, Primary: 1, Danger: 2 } as const;
/**
 * The union 0 | 1 | 2, derived from the object of the same name, so a new entry there extends the
 * type as well.
 */
export type ActionButtonType = (typeof ActionButtonType)[keyof typeof ActionButtonType];

export interface ActionButtonProps {
  buttonIconSource: IconName;
  buttonLabel: PlainTranslationKey;
  handlePress?: () => void;
  /** A press while `disabled`: the place to tell why the action can't be had now. */
  handlePressDisabled?: () => void;
  /**
   * The tile is dimmed but still reacts: a press goes to `handlePressDisabled` and not to
   * `handlePress`.
   */
  disabled?: boolean;
  actionType?: ActionButtonType;
  /**
   * A class name for the outer container, not for the tile in it.
   */
  buttonContainerStyles?: string;
  /**
   * Taken as a translation key unless `disableHintTranslation` is set. An empty string counts as
   * no hint.
   */
  buttonHint?: string;
  /** The hint is a text that is ready to be shown, not a key. */
  disableHintTranslation?: boolean;
  /**
   * Adds a top margin of 30 to keep the tile apart from the row above.
   */
  isSecondRow?: boolean;
  /** Leaves an empty place in the grid of tiles, on phones none at all. */
  hiddenButton?: boolean;
  /**
   * Keeps the tile at the height of its content, as a hint does too.
   */
  withoutStretching?: boolean;
}

/**
 * Regular and Danger share the neutral tile and differ in the icon and the label, while Primary
 * colours the whole tile. There is no default case, so a new action type needs a case of its own
 * here.
 */
function lookOf({ colors, dark }: Theme, type: ActionButtonType) {
  const { button, functionalButton, backgroundColors, font } = colors;
  const tile = { background: functionalButton.background, border: functionalButton.border };
  switch (type) {
    case ActionButtonType.Regular:
      // Only the circle behind the icon asks for the dark theme here; the other colours come
      // straight from the palette.
      return {
        tile,
        icon: colors.general.active,
        iconBackground: dark ? backgroundColors.secondaryOnBody : backgroundColors.secondaryOnLighter,
        iconBorder: 'transparent',
        label: font.primaryMuted,
      };
    case ActionButtonType.Primary:
      return {
        tile: { background: colors.primary, border: backgroundColors.primaryDark },
        icon: font.white,
        iconBackground: button.primary.border,
        iconBorder: button.primary.border,
        label: font.white,
      };
    case ActionButtonType.Danger:
      return {
        tile,
        icon: font.error,
        iconBackground: backgroundColors.errorLight,
        iconBorder: 'transparent',
        label: font.error,
      };
  }
}

/**
 * The action type is an argument of the styles, as the colours of the border, the background, the
 * label and the icon all hang on it.
 */
const useStyles = makeThemedStyles((theme, type: ActionButtonType) => {
  const { spacing, borderRadius } = theme.sizing;
  const look = lookOf(theme, type);
  // `minWidth: 0` lets a container shrink below the width of its label, so that tiles in a row can
  // stay equally wide. `hidden` uses `visibility`, which keeps the space, where `display: 'none'`
  // would let the other tiles move up.
  return {
    container: { display: 'flex', flexDirection: 'column', flex: 1, gap: spacing[25], minWidth: 0 },
    secondRow: { marginTop: 30 },
    hidden: { visibility: 'hidden' },
    tile: {
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing[25],
      border: `1px solid ${look.tile.border}`,
      borderRadius: borderRadius.sm,
      padding: spacing[40],
      background: look.tile.background,
      color: look.label,
      [PRESSED]: { opacity: 0.2 },
    },
    disabled: { opacity: 0.5 },
    stretched: { flex: 1 },
    icon: {
      display: 'flex',
      border: `1px solid ${look.iconBorder}`,
      borderRadius: 50,
      padding: spacing[25],
      background: look.iconBackground,
      color: look.icon,
    },
    hint: { display: 'flex', gap: spacing[10], color: theme.colors.font.secondary },
  };
});

/**
 * `isReady` decides between showing `text` as it is and looking it up. The cast only satisfies the
 * compiler, so the caller has to make sure that a text which isn't ready is a real key.
 */
function Hint({ text, isReady, style }: { text: string; isReady: boolean; style: string }) {
  return (
    <div className={style}>
      <Icon name="info-outline" />
      {isReady ? (
        <ThemedText textAlign="start" size="sm" accent="secondary">
          {text}
        </ThemedText>
      ) : (
        <TranslatedText textAlign="start" size="sm" accent="secondary" value={text as PlainTranslationKey} />
      )}
    </div>
  );
}

/** The large tile of the action screens: an icon over a label, a hint below. */
export function ActionButton({
  buttonIconSource,
  buttonLabel,
  handlePress,
  handlePressDisabled,
  disabled = false,
  actionType = ActionButtonType.Regular,
  buttonContainerStyles,
  buttonHint = '',
  disableHintTranslation = false,
  isSecondRow = false,
  hiddenButton = false,
  withoutStretching = false,
}: ActionButtonProps) {
  const styles = useStyles(actionType);
  const { sizing } = useAppTheme();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render, also when the device type or `hiddenButton` changes.
  if (hiddenButton && isMobile) return null;
  // With a hint the tile keeps its own height, which leaves the rest of the container to the hint.
  // Without one it fills the container and so lines up with its neighbours.
  const isStretched = !buttonHint && !withoutStretching;
  // The state is told through `aria-disabled` and not through `disabled`, because the press must
  // still arrive for `handlePressDisabled` to run. Both handlers are optional, and a press without
  // one does nothing.
  return (
    <div
      className={cx(
        styles.container,
        isSecondRow && styles.secondRow,
        hiddenButton && styles.hidden,
        buttonContainerStyles,
      )}
    >
      <Pressable
        aria-disabled={disabled || undefined}
        style={cx(styles.tile, disabled && styles.disabled, isStretched && styles.stretched)}
        onPress={(event) => {
          // Nobody means any of these twice, and a terminal may have answered the first half already.
          if (!isSecondHalf(event)) (disabled ? handlePressDisabled : handlePress)?.();
        }}
        testID={buttonLabel}
      >
        <span className={styles.icon}>
          <Icon name={buttonIconSource} size={sizing.iconSize.md} />
        </span>
        <TranslatedText value={buttonLabel} size="sm" fontWeight={600} accent="inherit" textAlign="center" />
      </Pressable>
      {buttonHint && <Hint text={buttonHint} isReady={disableHintTranslation} style={styles.hint} />}
    </div>
  );
}
