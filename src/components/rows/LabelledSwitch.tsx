/*
 * Puts a switch and its text in one row and ties them together by a generated id, so that a press
 * on the text reaches the switch. The value belongs to the caller.
 */
import { useId } from 'react';
import type { ThemedSwitchProps } from '../controls/ThemedSwitch';
import { ThemedSwitch } from '../controls/ThemedSwitch';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

type LabelledSwitchProps = LabelProps &
  Pick<ThemedSwitchProps, 'value' | 'onValueChange' | 'disabled' | 'loading'> & {
    switchProps?: Partial<ThemedSwitchProps>;
    containerStyles?: string;
  };

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], minHeight: 40 },
  label: { flex: 1 },
  disabled: { color: colors.button.primary.disabledText },
}));

/** A switch with its text beside it; the text can be pressed too. */
export function LabelledSwitch({
  label,
  translateLabel = true,
  value,
  disabled = false,
  loading,
  onValueChange,
  switchProps,
  containerStyles,
}: LabelledSwitchProps) {
  const id = useId();
  const styles = useStyles();
  // The label and whether it is a key go together to `useLabel`, which answers with the text to
  // show.
  const text = useLabel({ label, translateLabel } as LabelProps);
  // `switchProps` come first, so the props named after them win. That holds for `disabled` and
  // `loading` even when the caller leaves them out: set in `switchProps`, they have no effect. The
  // test id contains the value, so it changes with each flip, for instance from "Scanner-true" to
  // "Scanner-false".
  return (
    <div className={cx(styles.row, containerStyles)}>
      <ThemedSwitch
        {...switchProps}
        id={id}
        value={value}
        disabled={disabled}
        loading={loading}
        onValueChange={onValueChange}
        testID={`${label}-${value}`}
      />
      <ThemedText
        as="label"
        htmlFor={id}
        fontWeight={translateLabel ? 600 : 400}
        style={cx(styles.label, disabled && styles.disabled)}
      >
        {text}
      </ThemedText>
    </div>
  );
}
