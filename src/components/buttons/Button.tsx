/*
 * Renders a button with a translated or ready label, optional icons and a spinner. The size comes
 * from the caller or the device and sets the height, the padding, the font and the icons together,
 * while `buttonLook` supplies the colours for the type. Whatever the component doesn't use itself
 * is handed on to `Pressable`, which deals with the presses.
 */
import type { ReactNode } from 'react';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { NAME_ATTRIBUTE } from '../press/doublePress';
import type { PressableProps } from '../press/Pressable';
import { Pressable, takesPresses } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { touchTarget } from '../press/touchTarget';
import { Spinner } from '../small/Spinner';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import type { ThemedTextProps } from '../text/ThemedText';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { ButtonType } from './buttonLook';
import { buttonLook } from './buttonLook';

export type ButtonSize = 'small' | 'medium' | 'large';

/**
 * `type` is taken out of the props of `Pressable` because here it names a look, and `children`
 * because the content is put together from the label and the icons.
 */
export type ButtonProps = Omit<PressableProps, 'children' | 'type'> &
  LabelProps & {
    type?: ButtonType;
    /** Large on a desktop, else medium. */
    size?: ButtonSize;
    /** Shows a spinner and takes no presses, unless `busy` says otherwise. */
    loading?: boolean;
    leftIcon?: IconName;
    rightIcon?: IconName;
    /**
     * Stands before the left icon. It doesn't count as an icon, so the label keeps its extra room
     * on that side.
     */
    customContentBeforeLabel?: ReactNode;
    /** Fills the free space of its row. */
    maxWidth?: boolean;
    uppercase?: boolean;
    labelStyle?: string;
    /**
     * Spread over the defaults of the label, so it can change its size or its number of lines. A
     * `style` in it is lost, as the button sets its own afterwards; `labelStyle` is the way to add
     * one.
     */
    labelProps?: ThemedTextProps;
    contentStyle?: string;
  };

/**
 * `height` is in pixels, but `padding` and `gap` are keys of the theme's spacing scale: 30 means
 * `spacing[30]`, not 30 pixels. `font` names the text size and the icon size at once.
 */
const SIZES = {
  small: { height: 36, padding: 25, gap: 20, font: 'sm' },
  medium: { height: 44, padding: 30, gap: 20, font: 'md' },
  large: { height: 52, padding: 40, gap: 20, font: 'lg' },
} as const;

/**
 * `roomBefore` and `roomAfter` add half the padding on a side without an icon. A medium button
 * with only a left icon thus has `spacing[30]` before the icon and one and a half times that after
 * the label.
 */
const useStyles = makeThemedStyles((theme, { type, size }: { type: ButtonType; size: ButtonSize }) => {
  const { height, padding, gap } = SIZES[size];
  const { spacing } = theme.sizing;
  const look = buttonLook(theme, type);
  return {
    root: {
      ...touchTarget,
      display: 'inline-flex',
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'center',
      border: `1px solid ${look.border}`,
      borderRadius: 50,
      height,
      maxWidth: '100%',
      paddingInline: spacing[padding],
      background: look.background,
      color: look.text,
      '&:disabled': {
        borderColor: look.disabled.border,
        background: look.disabled.background,
        color: look.disabled.text,
      },
    },
    pressable: { [PRESSED]: { background: look.pressed.background, color: look.pressed.text } },
    maxWidth: { flex: 1, minWidth: 0 },
    content: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: spacing[gap], minWidth: 0 },
    uppercase: { textTransform: 'uppercase' },
    /** The button keeps its size while it is busy, so that nothing around it moves. */
    hidden: { opacity: 0 },
    spinner: { position: 'absolute', inset: 0, margin: 'auto' },
    /** An icon fills its side better than a letter does. */
    roomBefore: { marginInlineStart: spacing[padding] / 2 },
    roomAfter: { marginInlineEnd: spacing[padding] / 2 },
  };
});

/** The labelled button of every form, dialog and toolbar. */
export function Button({
  label,
  translateLabel,
  type = 'primary',
  size,
  loading = false,
  busy = loading,
  leftIcon,
  rightIcon,
  customContentBeforeLabel,
  maxWidth = false,
  uppercase = false,
  labelStyle,
  labelProps,
  contentStyle,
  style,
  ...pressable
}: ButtonProps) {
  const text = useLabel({ label, translateLabel } as LabelProps);
  // Only a fallback: a `size` from the caller wins on any device. The same choice must go to
  // `SIZES` and to `useStyles`, or the font and the height would no longer match.
  const sizeOfDevice = useDeviceType() === DeviceType.Desktop ? 'large' : 'medium';
  const { font } = SIZES[size ?? sizeOfDevice];
  const styles = useStyles({ type, size: size ?? sizeOfDevice });
  const iconSize = useAppTheme().sizing.iconSize[font];
  const { testID } = pressable;
  // Both icons get the same test id, made from that of the button, and none when the button has
  // none.
  const icon = (name: IconName | undefined) =>
    name && <Icon name={name} size={iconSize} testID={testID && `${testID}-icon-container`} />;
  // While loading, the content stays in place but transparent, and the spinner lies over it, so
  // the width still follows from the label. The name attribute carries the translation key and is
  // left out for ready text. The pressed style is added only if `takesPresses` agrees, so a button
  // that can't be pressed gives no feedback.
  return (
    <Pressable
      {...pressable}
      {...{ [NAME_ATTRIBUTE]: translateLabel === false ? undefined : label }}
      busy={busy}
      style={cx(styles.root, maxWidth && styles.maxWidth, style, takesPresses(pressable) && styles.pressable)}
    >
      {loading && <Spinner size={iconSize} color="inherit" style={styles.spinner} />}
      <span className={cx(styles.content, contentStyle, loading && styles.hidden)}>
        {customContentBeforeLabel}
        {icon(leftIcon)}
        {text && (
          <ThemedText
            size={font}
            accent="inherit"
            fontWeight={600}
            lineHeight={1.2}
            textAlign="center"
            numberOfLines={1}
            testID={testID && `${testID}-text`}
            {...labelProps}
            style={cx(
              !leftIcon && styles.roomBefore,
              !rightIcon && styles.roomAfter,
              uppercase && styles.uppercase,
              labelStyle,
            )}
          >
            {text}
          </ThemedText>
        )}
        {icon(rightIcon)}
      </span>
    </Pressable>
  );
}
