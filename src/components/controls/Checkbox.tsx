/*
 * Joins a box, its text and the press into one row. The parent holds the state: a press reports
 * the opposite of `checked`, and the mark changes once the parent passes the new value back.
 */
import { Pressable } from '../press/Pressable';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { CheckMark } from './CheckMark';
import { useCheckRowStyles } from './useCheckRowStyles';

export type CheckboxProps = LabelProps & {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  /**
   * Goes before `disabled` in the choice of the text's accent, so a box with both shows its text
   * as an error.
   */
  error?: boolean;
  /** Names a box that has no label of its own. */
  'aria-label'?: string;
  styles?: string;
  testID?: string;
};

export function Checkbox({
  label,
  translateLabel,
  checked,
  onChange,
  disabled = false,
  error = false,
  styles: style,
  ...pressable
}: CheckboxProps) {
  // Taking the props apart loses the tie between the two label types, hence the cast. An empty
  // result leaves the mark alone in the row.
  const text = useLabel({ label, translateLabel } as LabelProps);
  const styles = useCheckRowStyles();
  return (
    <Pressable
      {...pressable}
      role="checkbox"
      aria-checked={checked}
      disabled={disabled}
      style={cx(styles.row, style)}
      onPress={() => onChange(!checked)}
    >
      <CheckMark checked={checked} disabled={disabled} error={error} />
      {text && (
        <ThemedText fontWeight={600} accent={error ? 'error' : disabled ? 'secondary' : 'primaryMuted'}>
          {text}
        </ThemedText>
      )}
    </Pressable>
  );
}
