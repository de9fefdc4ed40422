/*
 * Dropdown over numeric options that turns read-only when no choose function is given.
 */
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import type { PlainTranslationKey } from '@/translations/key';
import type { Option } from './selectors';

interface OptionFieldProps {
  label: PlainTranslationKey;
  value: number;
  options: readonly Option[];
  /** Without it the field only shows what is set. */
  choose?: (value: number) => void;
}

/**
 * Stands in as the handler of a read-only field, so that the dropdown gets a function either way.
 */
const nothing = (): void => {};

export const OptionField = ({ label, choose, ...menu }: OptionFieldProps) => (
  <DropdownSelect {...menu} disabled={!choose} handleSelect={choose ?? nothing} textInputProps={{ label }} />
);
