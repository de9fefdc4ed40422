/*
 * Shows the text field in its states side by side: empty, filled, disabled, wrong, with a hint, as
 * password, amount and choice. The fields take their text from the caller, so small wrappers hold
 * it in state and hand back what was typed, which lets a specimen be tried out by hand. The
 * default export only arranges these wrappers in columns.
 */
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { ThemedText } from '../text/ThemedText';
import { DropdownSelect } from './DropdownSelect';
import { NumberInput } from './NumberInput';
import type { TextInputProps } from './TextInput';
import { TextInput } from './TextInput';

const LONG = 'A text much longer than any phone is wide, as some people write into small fields';
const RATES = [9600, 19200, 115200].map((value) => ({ value, label: `${value} baud` }));

/**
 * `value` only seeds the state; a later change of the prop would not show. `name` serves as the
 * label.
 */
function Field({ value: initial = '', ...field }: Omit<TextInputProps, 'label' | 'translateLabel'> & { name: string }) {
  const [value, setValue] = useState(initial);
  return (
    <TextInput
      {...field}
      translateLabel={false}
      label={field.name}
      value={value}
      onTextChange={(_, text) => setValue(text)}
    />
  );
}

/**
 * Limits hold while typing: a text of 1000 is refused and the old one stays, and 12.505 is cut
 * back to 12.50.
 */
function Amount() {
  const [value, setValue] = useState('12.50');
  return (
    <NumberInput
      translateLabel={false}
      label="Amount up to 999"
      maxValue={999}
      toFixedDecimal={2}
      value={value}
      onTextChange={(_, text) => setValue(text)}
      right={<ThemedText accent="secondary">€</ThemedText>}
    />
  );
}

function BaudRate({ disabled }: { disabled?: boolean }) {
  const [value, setValue] = useState(9600);
  // `as const` keeps `translateLabel` at the literal false; otherwise its type would widen to
  // boolean.
  const labelled = { translateLabel: false, label: 'Baud rate' } as const;
  return (
    <DropdownSelect
      disabled={disabled}
      options={RATES}
      value={value}
      handleSelect={setValue}
      textInputProps={labelled}
    />
  );
}

/**
 * An icon becomes a button only with a press handler, hence the empty one at the password. The
 * search field has neither value nor handler, so it stays empty whatever is typed.
 */
export default function TextInputGallery() {
  return (
    <>
      <Specimens inColumn name="Empty, filled, with a long text, disabled">
        <Field name="Name" />
        <Field name="Name" value="Mari" />
        <Field name="Name of the company that the invoice is made out to" value={LONG} />
        <Field name="Name" value="Mari" disabled rightIcon="close-circle-outline" />
      </Specimens>
      <Specimens inColumn name="With an error, with a hint, without a label">
        <Field name="E-mail" value="mari@" error hintMessage="An address has an at sign and a dot" />
        <Field name="Comment" multiline value={`${LONG}\n${LONG}`} />
        <TextInput placeholder="Search" leftIcon="search" />
      </Specimens>
      <Specimens inColumn name="Password, amount, choice">
        <Field name="Password" value="secret" secureTextEntry rightIcon="visibility-off" rightIconPress={() => {}} />
        <Amount />
        <BaudRate />
        <BaudRate disabled />
      </Specimens>
    </>
  );
}
