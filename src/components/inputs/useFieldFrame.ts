/*
 * Turns the state of a field into class names for its frame, its content and its label. Focus is
 * left to CSS through `:focus-within`, so getting or losing it needs no drawing anew; filled,
 * wrong, disabled and multiline come in as flags. The label rises for either reason: focus in the
 * content, or text in the field.
 */
import { addAlphaToColor } from '@/core/utils/colors';
import { ellipsis } from '../text/ellipsis';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

const FOCUSED = '&:focus-within';
/**
 * An outline takes no room, so the border looks twice as thick without moving anything.
 */
const ring = (color: string) => ({ borderColor: color, outline: `1px solid ${color}`, outlineOffset: 0 });

/** Lies over the empty field, or small along its upper edge. */
const raised = { maxWidth: '133%', transform: 'translateY(-11px) scale(0.75)' };

/**
 * `error` repeats the focus rule because the one of `frame` would otherwise put its own colour
 * over the red border. The label rises by focus within `content`, not `frame`: focus on an icon's
 * button leaves it down. Scaled by 0.75, a width of 133% fills about the whole line again.
 */
const useStyles = makeThemedStyles((theme) => {
  const { input, border, font, backgroundColors } = theme.colors;
  return {
    frame: {
      boxSizing: 'content-box',
      position: 'relative',
      display: 'flex',
      alignItems: 'center',
      gap: 12,
      minWidth: 0,
      height: 60,
      border: `1px solid ${input.border}`,
      borderRadius: 12,
      paddingInline: 16,
      background: input.background,
      color: input.value,
      fontSize: theme.fontSize.md,
      [FOCUSED]: { ...ring(input.borderFocused), background: input.backgroundFocused },
    },
    growing: { height: 'auto', minHeight: 60, maxHeight: 100 },
    error: { borderColor: border.error, [FOCUSED]: ring(border.error) },
    disabled: {
      borderColor: border.medium,
      background: addAlphaToColor(backgroundColors.gray, 0.7),
      color: input.disabledValue,
      fontWeight: 600,
    },
    content: {
      position: 'relative',
      display: 'flex',
      flex: 1,
      alignItems: 'center',
      alignSelf: 'stretch',
      minWidth: 0,
      '&:focus-within > label': raised,
    },
    label: {
      position: 'absolute',
      insetInlineStart: 0,
      top: 19,
      maxWidth: '100%',
      ...ellipsis,
      color: input.placeholder,
      fontWeight: 400,
      lineHeight: '22px',
      pointerEvents: 'none',
      transformOrigin: 'top left',
      transition: 'transform 0.1s',
    },
    raised,
    labelError: { color: font.error },
  };
});

interface FieldLook {
  isFilled: boolean;
  error?: boolean;
  disabled?: boolean;
  multiline?: boolean;
}

/** The classes of a field's parts: the frame around all of it, the text with its label, and the label. */
export function useFieldFrame({ isFilled, error, disabled, multiline }: FieldLook) {
  const styles = useStyles();
  // `growing` replaces the fixed height of 60 by a range from 60 to 100.
  return {
    frame: cx(styles.frame, error && styles.error, disabled && styles.disabled, multiline && styles.growing),
    content: styles.content,
    label: cx(styles.label, isFilled && styles.raised, error && styles.labelError),
  };
}
