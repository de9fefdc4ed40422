/*
 * Draws a switch whose track is the button's `::before` and whose thumb is a span on top of it.
 * The parent holds the value: a press reports its opposite, and the thumb moves when the new
 * `value` arrives. While `loading`, the same `Pressable` stays in place and only its styles and
 * content change to a spinner.
 */
import { addAlphaToColor } from '@/core/utils/colors';
import type { PressableProps } from '../press/Pressable';
import { Pressable } from '../press/Pressable';
import { touchTarget } from '../press/touchTarget';
import { Spinner } from '../small/Spinner';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

/**
 * Left out is what the switch decides itself: the press becomes `onValueChange`, and `busy` comes
 * from `loading`.
 */
export type ThemedSwitchProps = Omit<PressableProps, 'value' | 'color' | 'children' | 'onPress' | 'busy'> & {
  value: boolean;
  onValueChange: (value: boolean) => void;
  /** Shows a spinner where the switch was, until the change is through. */
  loading?: boolean;
  color?: string;
};

/**
 * The thumb travels the difference of the two, 46 - 24 = 22 pixels, between off and on.
 */
const WIDTH = 46;
const THUMB = 24;

/**
 * The color is an argument because track and thumb both derive from it when on. The thumb is
 * placed by `insetInlineStart`, so it runs the other way in a right-to-left layout.
 */
const useStyles = makeThemedStyles(({ colors, shadows }, color: string) => {
  const off = colors.border.enabledStroke;
  return {
    switch: {
      ...touchTarget,
      flexShrink: 0,
      borderRadius: 50,
      width: WIDTH,
      height: THUMB,
      '&::before': {
        content: '""',
        position: 'absolute',
        inset: '4px 2px',
        borderRadius: 50,
        background: addAlphaToColor(off, 0.6),
        transition: 'background 0.12s',
      },
      '&:disabled::before': { background: colors.disabledSwitch.track },
    },
    on: {
      '&::before': { background: addAlphaToColor(color, 0.5) },
      '&:disabled::before': { background: colors.disabledSwitch.activeTrack },
    },
    thumb: {
      position: 'absolute',
      top: 0,
      insetInlineStart: 0,
      borderRadius: 50,
      width: THUMB,
      height: THUMB,
      background: off,
      boxShadow: shadows.shadow1,
      transition: 'inset 0.12s',
    },
    thumbOn: { insetInlineStart: WIDTH - THUMB, background: color },
    thumbDisabled: { background: colors.disabledSwitch.thumb },
    busy: { display: 'inline-flex', flexShrink: 0, justifyContent: 'center', borderRadius: 50, width: WIDTH },
  };
});

/**
 * `disabled` stays in `pressable`: the button gets it with the rest, and the thumb reads it from
 * there for its own color. The press handler does not look at `loading`, so holding back a second
 * change rests on `busy`.
 */
export function ThemedSwitch({ value, onValueChange, loading = false, color, style, ...pressable }: ThemedSwitchProps) {
  const { colors } = useAppTheme();
  // Used for the styles and the spinner alike, so the color stays the same during a change.
  const shade = color ?? colors.general.active;
  const styles = useStyles(shade);
  // The same button all the time: whoever pressed it on a keyboard stays there.
  return (
    <Pressable
      {...pressable}
      role="switch"
      aria-checked={value}
      busy={loading}
      style={cx(loading ? styles.busy : cx(styles.switch, value && styles.on), style)}
      onPress={() => onValueChange(!value)}
    >
      {loading ? (
        <Spinner color={shade} size={THUMB} />
      ) : (
        <span className={cx(styles.thumb, value && styles.thumbOn, pressable.disabled && styles.thumbDisabled)} />
      )}
    </Pressable>
  );
}
