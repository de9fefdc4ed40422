import type { NumberRules } from './acceptNumber';
import { acceptNumber } from './acceptNumber';
import type { TextInputProps } from './TextInput';
import { TextInput } from './TextInput';

/** A text field that refuses whatever is no number within its limits; they hold at each keystroke. */
export function NumberInput<Property extends string = string>({
  maxValue,
  minValue,
  allowDecimal,
  allowNegative,
  toFixedDecimal,
  ...field
}: TextInputProps<Property> & NumberRules) {
  const rules = { maxValue, minValue, allowDecimal, allowNegative, toFixedDecimal };
  return (
    <TextInput<Property>
      isAmount
      keyboardType="numeric"
      {...(field as TextInputProps<Property>)}
      accept={(typed) => acceptNumber(typed, rules)}
    />
  );
}
