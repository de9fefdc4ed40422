/*
 * Draws a check box and its text as a single control. The whole row is the button that carries the
 * role and the state, while the mark is handed nothing to press. The state stays with the caller,
 * who gets the opposite of `checked` on a press.
 */
import type { PlainTranslationKey } from '@/translations/key';
import type { CheckboxProps } from '../controls/Checkbox';
import { CheckMark } from '../controls/CheckMark';
import { useCheckRowStyles } from '../controls/useCheckRowStyles';
import { Pressable } from '../press/Pressable';
import type { TranslatedTextProps } from '../text/TranslatedText';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';

interface LabeledCheckboxProps {
  checkboxProps: Pick<CheckboxProps, 'checked' | 'onChange' | 'disabled' | 'error' | 'testID'>;
  translateProps: TranslatedTextProps<PlainTranslationKey>;
  containerStyle?: string;
}

/** A check box with a text that may run over several lines. */
export function LabeledCheckbox({ checkboxProps, translateProps, containerStyle }: LabeledCheckboxProps) {
  // The new value is worked out from the prop of this rendering: unless the caller passes the
  // changed `checked` back, the row looks as before and the next press reports the same value
  // again.
  const { checked, onChange, disabled, error, testID } = checkboxProps;
  const styles = useCheckRowStyles();
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      disabled={disabled}
      style={cx(styles.row, containerStyle)}
      onPress={() => onChange(!checked)}
      testID={testID}
    >
      <CheckMark checked={checked} disabled={disabled} error={error} />
      <TranslatedText {...translateProps} />
    </Pressable>
  );
}
