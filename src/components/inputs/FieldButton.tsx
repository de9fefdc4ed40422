/*
 * Draws a button in the frame of a text field, with a label, a value and icons on either side. The
 * shared field frame gets its state from the value, the error and disabled, while the remaining
 * props go to the Pressable. Nothing is edited here: the caller opens a picker on press and passes
 * the new value back in.
 */
import type { IconName } from '../icons/glyphs';
import type { PressableProps } from '../press/Pressable';
import { Pressable } from '../press/Pressable';
import { ellipsis } from '../text/ellipsis';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { FieldIcon } from './FieldIcon';
import { useFieldFrame } from './useFieldFrame';

type FieldButtonProps = Omit<PressableProps, 'value' | 'children'> &
  LabelProps & {
    /** The text that the field shows. */
    value: string;
    error?: boolean;
    leftIcon?: IconName;
    rightIcon?: IconName;
    /** Adds a button that empties the field. */
    onClear?: () => void;
  };

/**
 * The padding moves from the frame to the button, so that a press near the edge counts too. The
 * value makes room above itself just where there is a label.
 */
const useStyles = makeThemedStyles({
  frame: { paddingInline: 0 },
  button: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    alignSelf: 'stretch',
    gap: 12,
    paddingInline: 16,
    minWidth: 0,
    outline: 'none',
  },
  value: { ...ellipsis, flex: 1 },
  labelled: { paddingTop: 20 },
  clear: { display: 'flex', paddingInlineEnd: 16 },
});

/** Looks like a text field; a press opens what the value is picked from. */
export function FieldButton({
  label,
  translateLabel,
  value,
  error,
  leftIcon,
  rightIcon,
  onClear,
  style,
  ...pressable
}: FieldButtonProps) {
  const text = useLabel({ label, translateLabel } as LabelProps);
  const styles = useStyles();
  // disabled is read but left in pressable, so that frame, icons and button agree on it.
  const field = useFieldFrame({ isFilled: value !== '', error, disabled: pressable.disabled });
  // The clearing icon stands beside the Pressable, not inside it; otherwise a press on it would
  // bubble up and open the picker as well.
  return (
    <div className={cx(field.frame, styles.frame, style)}>
      <Pressable {...pressable} style={styles.button}>
        <FieldIcon name={leftIcon} disabled={pressable.disabled} fieldLabel={text} />
        <span className={field.content}>
          <span className={field.label}>{text}</span>
          <span className={cx(styles.value, text && styles.labelled)}>{value}</span>
        </span>
        <FieldIcon name={rightIcon} disabled={pressable.disabled} fieldLabel={text} />
      </Pressable>
      {onClear && (
        <span className={styles.clear}>
          <FieldIcon name="close-circle-outline" onPress={onClear} disabled={pressable.disabled} fieldLabel={text} />
        </span>
      )}
    </div>
  );
}
