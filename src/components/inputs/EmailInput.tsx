import { isValidEmail } from './isValidEmail';
import type { TextInputProps } from './TextInput';
import { TextInput } from './TextInput';

/** Where a mail address is typed. It shows when what stands there can't be one. */
export const EmailInput = ({ value, ...props }: Omit<TextInputProps, 'error' | 'keyboardType' | 'autoCapitalize'>) => (
  <TextInput
    {...(props as TextInputProps)}
    value={value}
    keyboardType="email-address"
    autoCapitalize="none"
    error={!!value && !isValidEmail(value)}
  />
);
