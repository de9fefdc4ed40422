import type { KeyboardEvent } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import type { EnteredSum } from '../rules/sumKeys';
import { withKey, withText } from '../rules/sumKeys';

const useStyles = makeThemedStyles(() => ({
  /** The sum itself is drawn below, as large as it fits. */
  field: { position: 'absolute', inset: 0, width: '100%', opacity: 0, cursor: 'default' },
}));

interface SumKeyboardProps {
  entered: EnteredSum;
  enter: (sum: EnteredSum) => void;
}

/** Whoever stands at a real keyboard types the sum there. It calls none onto the screen, which has keys of its own. */
export function SumKeyboard({ entered, enter }: SumKeyboardProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const onKeyDown = (event: KeyboardEvent): void => {
    const { key, ctrlKey, metaKey } = event;
    if (ctrlKey || metaKey || (key.length > 1 && key !== 'Backspace')) return;
    event.preventDefault();
    enter(withKey(entered, key === ',' ? '.' : key.toLowerCase()));
  };
  const onText = (text: string): void => {
    const sum = withText(text);
    if (sum) enter(sum);
  };
  return (
    <input
      className={styles.field}
      aria-label={translate('labels.payment.paymentSum')}
      value={entered.text}
      onChange={({ target }) => onText(target.value)}
      onKeyDown={onKeyDown}
      inputMode="none"
      autoComplete="off"
      // biome-ignore lint/a11y/noAutofocus: the view has just been opened to enter this sum
      autoFocus
      // Whatever is scanned into it is taken out again.
      data-amount
      data-testid="amountInput"
    />
  );
}
