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
  /** What the field takes on when this was typed into it; null when it stays as it was. */
  accept?: (typed: string) => string | null;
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

type Change = ChangeEvent<HTMLInputElement | HTMLTextAreaElement>;

/**
 * A field that takes on another text than the one typed (a refused sign, a comma that becomes a point) would have its
 * cursor at the end then, and what is typed next would land there: 450 made into 45,50 would read 45.05. After a refused
 * sign, what was marked is marked again: the next one still replaces it.
 */
function keepSelection({ target, nativeEvent }: Change, before: string, isRefused: boolean): void {
  const { value: typed, selectionEnd: cursor } = target;
  const { data } = nativeEvent as InputEvent;
  queueMicrotask(() => {
    if (target.value === typed || cursor === null) return;
    const added = Math.max(0, target.value.length - typed.length);
    if (isRefused) target.setSelectionRange(cursor - (data?.length ?? 0), before.length - typed.length + cursor);
    else target.setSelectionRange(cursor + added, cursor + added);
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
  const onChange = (event: Change) => {
    const { value } = event.target;
    const text = box.accept ? box.accept(value) : value;
    keepSelection(event, box.value ?? '', text === null);
    if (text !== null) box.onText(text);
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
      onChange={onChange}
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
