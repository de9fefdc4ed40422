/*
 * Draws a labelled text field with optional icons, an extra at its end and a hint below. The text
 * goes down from the caller to the box and, once typed and accepted there, comes back through
 * `onTextChange`; nothing is stored here. Whether there is text, an error or a disabled state also
 * decides the classes of frame and label. One id ties the label, the input and the hint together
 * for screen readers.
 */
import type { ReactNode } from 'react';
import { useId } from 'react';
import type { IconName } from '../icons/glyphs';
import type { LabelProps } from '../text/label';
import { useLabel } from '../text/label';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { FieldIcon } from './FieldIcon';
import type { TextBoxProps } from './TextBox';
import { TextBox } from './TextBox';
import { useFieldFrame } from './useFieldFrame';

export type TextInputProps<Property extends string = string> = LabelProps &
  TextBoxProps & {
    /** The name under which the caller keeps the text. */
    property?: Property;
    /**
     * Gets the text as `accept` left it: 45,0 arrives from a number field as 45.0, and a refused
     * text does not arrive.
     */
    onTextChange?: (property: Property, text: string) => void;
    error?: boolean;
    leftIcon?: IconName;
    leftIconColor?: string;
    leftIconSize?: number;
    leftIconPress?: () => void;
    rightIcon?: IconName;
    rightIconColor?: string;
    rightIconSize?: number;
    rightIconPress?: () => void;
    /** Shown inside the field at its end, such as a unit. */
    right?: ReactNode;
    /** A line under the field. */
    hintMessage?: string;
    /**
     * Goes on the element around frame and hint, so it has an effect only when `hintMessage` is
     * given; `style` goes on the frame itself.
     */
    containerStyles?: string;
    style?: string;
  };

const useStyles = makeThemedStyles((theme) => ({
  hint: { marginTop: 4, marginInlineStart: theme.sizing.spacing[20] },
}));

/** The text field of every form. The caller keeps the text. */
export function TextInput<Property extends string = string>({
  label,
  translateLabel,
  property,
  onTextChange,
  error = false,
  right,
  hintMessage,
  containerStyles,
  style,
  ...props
}: TextInputProps<Property>) {
  const text = useLabel({ label, translateLabel } as LabelProps);
  const id = useId();
  const styles = useStyles();
  // The text "0" counts as filled, an empty or absent one does not.
  const field = useFieldFrame({ ...props, isFilled: Boolean(props.value), error });
  const icon = (side: 'left' | 'right') => (
    <FieldIcon
      name={props[`${side}Icon`]}
      color={props[`${side}IconColor`]}
      size={props[`${side}IconSize`]}
      onPress={props[`${side}IconPress`]}
      disabled={props.disabled}
      fieldLabel={text}
    />
  );
  // An empty hint draws no line, so the input must not refer to one.
  const hintId = hintMessage ? `${id}-hint` : undefined;
  const framed = (
    <div className={cx(field.frame, style)}>
      {icon('left')}
      <div className={field.content}>
        <TextBox
          {...props}
          id={id}
          isLabelled={text !== ''}
          isWrong={error}
          describedBy={hintId}
          onText={(changed) => onTextChange?.(property as Property, changed)}
        />
        <label htmlFor={id} className={field.label}>
          {text}
        </label>
      </div>
      {right}
      {icon('right')}
    </div>
  );
  // An empty string keeps the outer element. A form whose hint comes and goes should pass that
  // rather than undefined: the change of structure would mount the input anew and lose its focus.
  if (hintMessage === undefined) return framed;
  return (
    <div className={containerStyles}>
      {framed}
      {hintMessage && (
        <ThemedText id={hintId} size="xs" fontStyle="italic" accent="secondary" style={styles.hint}>
          {hintMessage}
        </ThemedText>
      )}
    </div>
  );
}
