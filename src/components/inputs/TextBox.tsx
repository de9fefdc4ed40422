import type { ChangeEvent, HTMLInputAutoCompleteAttribute, KeyboardEvent, Ref } from 'react';
import { dismissKeyboard } from '@/core/platform/keyboard';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { focusSelected } from './focusSelected';

export type TextBoxElement = HTMLInputElement & HTMLTextAreaElement;

export interface TextBoxProps {
  value?: string;
  placeholder?: string;
  maxLength?: number;
  disabled?: boolean;
  editable?: boolean;
  multiline?: boolean;
  autoFocus?: boolean;
  selectTextOnFocus?: boolean;
  secureTextEntry?: boolean;
  /** Holds a sum or a quantity, never a number that could be scanned. */
  isAmount?: boolean;
  autoCapitalize?: 'none' | 'sentences' | 'words' | 'characters';
  autoComplete?: HTMLInputAutoCompleteAttribute;
  /** Which on-screen keyboard comes up; "none" where the screen has keys of its own. */
  keyboardType?: 'default' | 'none' | 'numeric' | 'number-pad' | 'decimal-pad' | 'email-address' | 'phone-pad';
  returnKeyType?: 'done' | 'go' | 'next' | 'search' | 'send';
  /** The Enter key. */
  onSubmitEditing?: () => void;
  onFocus?: () => void;
  onBlur?: () => void;
  testID?: string;
  ref?: Ref<TextBoxElement>;
}

interface InsideField {
  id: string;
  isLabelled: boolean;
  isWrong: boolean;
  describedBy: string | undefined;
  onText: (text: string) => void;
}

const KEYBOARDS = {
  default: 'text',
  none: 'none',
  numeric: 'decimal',
  'number-pad': 'numeric',
  'decimal-pad': 'decimal',
  'email-address': 'email',
  'phone-pad': 'tel',
} as const;

const useStyles = makeThemedStyles((theme) => ({
  box: {
    flex: 1,
    alignSelf: 'stretch',
    outline: 'none',
    minWidth: 0,
    resize: 'none',
    textOverflow: 'ellipsis',
    '&::placeholder': { color: theme.colors.input.placeholder, opacity: 1 },
  },
  /** Leaves room for the label above the text, and shows the example only once the label has made way for it. */
  labelled: { paddingTop: 20, '&:not(:focus)::placeholder': { color: 'transparent' } },
  multiline: { margin: '27px 0 9px', paddingTop: 0, fieldSizing: 'content' },
}));

/**
 * A field that takes on another text than the one typed (a refused sign, a comma that becomes a point) would have its
 * cursor at the end then, and what is typed next would land there: 450 made into 45,50 would read 45.05.
 */
function keepCursor(field: HTMLInputElement | HTMLTextAreaElement, before: string): void {
  const { value: typed, selectionEnd } = field;
  queueMicrotask(() => {
    if (field.value === typed || selectionEnd === null) return;
    const place = field.value === before ? before.length - typed.length + selectionEnd : selectionEnd;
    field.setSelectionRange(place, place);
  });
}

/** Where the text itself is typed. */
export function TextBox({ multiline = false, ...box }: TextBoxProps & InsideField) {
  const styles = useStyles();
  const Element = multiline ? 'textarea' : 'input';
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    if (event.key !== 'Enter' || multiline || event.nativeEvent.isComposing) return;
    // The press ends here: a dialog that closes, also by a scan, gives the focus to a button, which would take it, too.
    event.preventDefault();
    box.onSubmitEditing?.();
    dismissKeyboard(event.currentTarget);
  };
  return (
    <Element
      ref={box.ref}
      id={box.id}
      type={multiline ? undefined : box.secureTextEntry ? 'password' : 'text'}
      value={box.value ?? ''}
      placeholder={box.placeholder}
      maxLength={box.maxLength}
      disabled={box.disabled}
      readOnly={box.editable === false}
      autoFocus={box.autoFocus}
      autoCapitalize={box.autoCapitalize ?? 'none'}
      autoComplete={box.autoComplete ?? 'off'}
      autoCorrect="off"
      spellCheck={false}
      inputMode={KEYBOARDS[box.keyboardType ?? 'default']}
      enterKeyHint={multiline ? undefined : (box.returnKeyType ?? 'done')}
      aria-invalid={box.isWrong || undefined}
      aria-describedby={box.describedBy}
      className={cx(styles.box, box.isLabelled && styles.labelled, multiline && styles.multiline)}
      data-testid={box.testID}
      data-amount={box.isAmount || undefined}
      onChange={({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
        keepCursor(target, box.value ?? '');
        box.onText(target.value);
      }}
      onKeyDown={onKeyDown}
      onMouseDown={box.selectTextOnFocus ? focusSelected : undefined}
      onFocus={(event) => {
        if (box.selectTextOnFocus) event.target.select();
        box.onFocus?.();
      }}
      onBlur={box.onBlur}
    />
  );
}
