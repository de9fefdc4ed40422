import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { PinPad } from '@/components/controls/PinPad';
import type { TextBoxElement } from '@/components/inputs/TextBox';
import { TextInput } from '@/components/inputs/TextInput';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

interface PasswordPadProps {
  password: string;
  onChange: (password: string) => void;
  /** The Enter key. */
  onSubmit: () => void;
  /** What was wrong with the last one. */
  error?: PlainTranslationKey;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  pad: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

/**
 * A password is typed on the pad, on a keyboard, or on both. The field has the focus all the time, so that keys reach it
 * at once; the on-screen keyboard comes only when it is asked for.
 */
export function PasswordPad({ password, onChange, onSubmit, error }: PasswordPadProps) {
  const styles = useStyles();
  const field = useRef<TextBoxElement>(null);
  const [hasKeyboard, setKeyboard] = useState(false);

  const callKeyboard = (): void => {
    field.current?.blur();
    flushSync(() => setKeyboard(true));
    field.current?.focus();
  };
  const press = (key: number | string): void => {
    if (key === 'keyboard') callKeyboard();
    else if (key === 'backspace') onChange(password.slice(0, -1));
    else onChange(key === '' ? '' : password + key);
  };
  return (
    <div className={styles.pad}>
      <TextInput
        ref={field}
        label="labels.password"
        leftIcon="key"
        value={password}
        onTextChange={(_, text) => onChange(text)}
        onSubmitEditing={onSubmit}
        error={error !== undefined}
        secureTextEntry
        autoFocus
        keyboardType={hasKeyboard ? 'default' : 'none'}
        returnKeyType="go"
        testID="password"
      />
      {error && <TranslatedText value={error} role="alert" accent="error" fontWeight={600} textAlign="center" />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys inside are buttons; they only leave the focus alone */}
      <div onMouseDown={(event) => event.preventDefault()}>
        <PinPad onButtonPress={press} />
      </div>
    </div>
  );
}
