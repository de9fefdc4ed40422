/*
 * Wraps the dropdown for device settings in a field of fixed width, once for named values and once
 * for numbers. Both hand the picked value to `choose` and keep no state, so the caller has to pass
 * the new `value` back.
 */
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

/**
 * Shared by both; each adds `options` in its own form, since numbers build their labels
 * themselves.
 */
interface ChoiceProps<V extends string | number> {
  label: PlainTranslationKey;
  value: V;
  disabled: boolean;
  choose: (value: V) => void;
}

const useStyles = makeThemedStyles({ field: { width: 220, maxWidth: '100%' } });

/** One of the values that a device can be set to. */
export function Choice<V extends string>({
  label,
  disabled,
  choose,
  ...menu
}: ChoiceProps<V> & { options: readonly { value: V; label: PlainTranslationKey }[] }) {
  const styles = useStyles();
  return (
    <div className={styles.field}>
      <DropdownSelect {...menu} translateOptions disabled={disabled} handleSelect={choose} textInputProps={{ label }} />
    </div>
  );
}

/** The same for numbers, which need no translation. */
export function NumberChoice({
  label,
  options,
  disabled,
  choose,
  value,
  unit = '',
}: ChoiceProps<number> & { options: readonly number[]; unit?: string }) {
  // With the unit "mm" the option 80 reads "80 mm"; without a unit, `trim` removes the space left
  // after the number.
  const styles = useStyles();
  return (
    <div className={styles.field}>
      <DropdownSelect
        options={options.map((option) => ({ value: option, label: `${option} ${unit}`.trim() }))}
        value={value}
        disabled={disabled}
        handleSelect={choose}
        textInputProps={{ label }}
      />
    </div>
  );
}
