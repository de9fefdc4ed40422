import { Pressable } from '../press/Pressable';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { CheckMark } from './CheckMark';
import { useCheckRowStyles } from './useCheckRowStyles';

type CheckRowProps<V> = LabelProps & {
  checked: boolean;
  value: V;
  onChange: (value: V) => void;
  disabled?: boolean;
  /** Names a mark that has no label of its own. */
  'aria-label'?: string;
  styles?: string;
  testID?: string;
};

/** One choice out of several. A press on the chosen one says so again; it never clears the choice. */
export function CheckRow<V>({
  label,
  translateLabel,
  checked,
  value,
  onChange,
  disabled = false,
  styles: style,
  ...pressable
}: CheckRowProps<V>) {
  const text = useLabel({ label, translateLabel } as LabelProps);
  const styles = useCheckRowStyles();
  return (
    <Pressable
      {...pressable}
      role="radio"
      aria-checked={checked}
      disabled={disabled}
      style={cx(styles.row, style)}
      onPress={() => onChange(value)}
    >
      <CheckMark round checked={checked} disabled={disabled} />
      {text && (
        <ThemedText fontWeight={600} accent={disabled ? 'secondary' : 'primaryMuted'}>
          {text}
        </ThemedText>
      )}
    </Pressable>
  );
}
