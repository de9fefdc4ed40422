/*
 * Renders a round button with nothing but an icon, whose label goes to `aria-label` instead of the
 * screen. `iconButtonLook` supplies the colours and `SIZES` the padding and the icon size, from
 * which `roundButtonWidth` also predicts the width for a layout. A background in the caller's
 * `style` is read back out of its class name, so that the pressed state can show a fainter shade
 * of it.
 */
import { getRegisteredStyles } from '@emotion/css';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { NAME_ATTRIBUTE } from '../press/doublePress';
import type { PressableProps } from '../press/Pressable';
import { Pressable, takesPresses } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { touchTarget } from '../press/touchTarget';
import type { LabelProps, NameProps } from '../text/label';
import { useLabel } from '../text/label';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { Sizing } from '../theme/sizing';
import { useAppTheme } from '../theme/ThemeProvider';
import type { IconButtonType } from './iconButtonLook';
import { iconButtonLook } from './iconButtonLook';

/**
 * `busy` is left out, as this button has no spinner to show for it.
 */
type RoundIconButtonProps = Omit<PressableProps, 'children' | 'type' | 'busy'> &
  NameProps & {
    icon: IconName;
    type?: IconButtonType;
    size?: 'small' | 'medium' | 'large';
    /**
     * Colours the icon alone, and leaves the border and the background to the type.
     */
    iconColor?: string;
  };

/**
 * `padding` is a key of the theme's spacing scale and `icon` one of its icon sizes, so neither is
 * a number of pixels.
 */
const SIZES = {
  small: { padding: 20, icon: 'sm' },
  medium: { padding: 25, icon: 'md' },
  large: { padding: 30, icon: 'lg' },
} as const;

/**
 * Used both for drawing the border and in `roundButtonWidth`, which counts it on both sides. With
 * an icon of 24 and a padding of 8 the width is 24 + 2 * (8 + 1) = 42.
 */
const BORDER = 1;

/** How much room one takes before it is drawn. */
export const roundButtonWidth = ({ iconSize, spacing }: Sizing, size: keyof typeof SIZES = 'medium'): number =>
  iconSize[SIZES[size].icon] + 2 * (spacing[SIZES[size].padding] + BORDER);

interface Look {
  type: IconButtonType;
  size: keyof typeof SIZES;
  /** The caller's own background, which shows through while the button is held. */
  background?: string;
}

/**
 * `size` is kept apart from `root` so that it can be applied after the caller's style. If the
 * caller has a background, the pressed state mixes it half and half with transparent; otherwise it
 * uses the one of the type.
 */
const useStyles = makeThemedStyles((theme, { type, size, background }: Look) => {
  const { text, border, ...look } = iconButtonLook(theme, type);
  const { pressed, disabled } = look;
  return {
    root: {
      ...touchTarget,
      display: 'inline-flex',
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'center',
      border: `${BORDER}px solid ${border}`,
      borderRadius: 50,
      background: look.background,
      color: text,
      '&:disabled': { borderColor: disabled.border, background: disabled.background, color: disabled.text },
    },
    size: { padding: theme.sizing.spacing[SIZES[size].padding] },
    pressable: {
      [PRESSED]: {
        borderColor: pressed.border,
        background: background ? `color-mix(in srgb, ${background} 50%, transparent)` : pressed.background,
        color: pressed.text,
      },
    },
  };
});

/**
 * Emotion keeps the CSS behind its class names, and `getRegisteredStyles` collects it in `css`.
 * The first `background` or `background-color` counts, up to the semicolon:
 * `color:red;background:#fff;` gives `#fff`. The result is undefined without a style, for class
 * names that Emotion doesn't know, and when no background is set.
 */
function backgroundOf(style: string | undefined): string | undefined {
  const css: string[] = [];
  if (style) getRegisteredStyles(css, style);
  return /background(?:-color)?:([^;]+)/.exec(css.join(''))?.[1];
}

/** A round button that shows only an icon: close, back, refresh, plus and minus. */
export function RoundIconButton({
  icon,
  label,
  translateLabel,
  type = 'secondary',
  size = 'medium',
  iconColor,
  style,
  ...pressable
}: RoundIconButtonProps) {
  const text = useLabel({ label, translateLabel } as LabelProps);
  const { sizing } = useAppTheme();
  const styles = useStyles({ type, size, background: backgroundOf(style) });
  const { testID } = pressable;
  // `aria-label` comes before the spread, so a caller can give another name. In the class names
  // the caller's style follows `root` but precedes `size`, which puts the padding that
  // `roundButtonWidth` counts on after the caller's rules.
  return (
    <Pressable
      aria-label={text}
      {...pressable}
      {...{ [NAME_ATTRIBUTE]: translateLabel === false ? undefined : label }}
      style={cx(styles.root, style, styles.size, takesPresses(pressable) && styles.pressable)}
    >
      <Icon
        name={icon}
        size={sizing.iconSize[SIZES[size].icon]}
        color={iconColor}
        testID={testID && `${testID}-icon-container`}
      />
    </Pressable>
  );
}
