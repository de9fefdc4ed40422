import type { ComponentType } from 'react';
import { useState } from 'react';
import { Checkbox } from '@/components/controls/Checkbox';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { FieldButton } from '@/components/inputs/FieldButton';
import { NumberInput } from '@/components/inputs/NumberInput';
import { TextInput } from '@/components/inputs/TextInput';
import { DateTimePickerInput } from '@/components/pickers/DateTimePickerInput';
import { useSelector } from '@/core/store/hooks';
import type { BusinessClient, ClientFieldDefinition } from '@/features/clients/types';
import { selectRights } from '@/features/waiter/selectors';
import { BusinessClientSearchModal } from '../BusinessClientSearchModal';
import type { FormRecord } from './fieldValues';
import { changeOf, fieldName, fieldValue, isWrong } from './fieldValues';
import { TermsField } from './TermsField';

interface ClientFormFieldProps {
  field: ClientFieldDefinition;
  record: FormRecord;
  onChange: (fields: FormRecord) => void;
  readonly: boolean;
  showErrors: boolean;
}

interface InputProps {
  field: ClientFieldDefinition;
  value: unknown;
  set: (value: unknown) => void;
  look: {
    label: string;
    translateLabel: false;
    disabled: boolean;
    error: boolean;
    hintMessage?: string;
    testID: string;
  };
}

const numberOf = (text: string): number | null => {
  const number = Number.parseFloat(text.replace(',', '.'));
  return Number.isNaN(number) ? null : number;
};

/**
 * Keeps what is typed while it stands for the value: "12." would become "12", and 12.50 then 125. A field that the shop has
 * made itself knows no 0, with which 0.5 begins.
 */
function NumberField({ field, value, set, look }: InputProps) {
  const [typed, setTyped] = useState('');
  const held = typeof value === 'number' ? value : null;
  const isHeld = typed !== '' && (numberOf(typed) || null) === (held || null);
  return (
    <NumberInput
      {...look}
      value={isHeld ? typed : `${held ?? ''}`}
      // Whoever begins 38 types a 3: the least is asked for as the client is saved.
      minValue={Math.min(Math.floor(field.min ?? 0), 1)}
      maxValue={field.max ?? undefined}
      allowDecimal={field.type === 'float'}
      allowNegative={(field.min ?? 0) < 0}
      // A shop may ask for a number that stands on a card, and scan it.
      isAmount={false}
      onTextChange={(_property, text) => {
        setTyped(text);
        set(numberOf(text));
      }}
    />
  );
}

const TextField = ({ field, value, set, look }: InputProps) => (
  <TextInput
    {...look}
    value={`${value ?? ''}`}
    maxLength={field.max ?? undefined}
    multiline={field.type === 'textMax'}
    keyboardType={field.prop === 'mail' ? 'email-address' : undefined}
    onTextChange={(_property, text) => set(text)}
  />
);

const DateField = ({ field, value, set, look: { hintMessage: _, ...look } }: InputProps) => (
  <DateTimePickerInput
    {...look}
    value={typeof value === 'string' && value ? value : undefined}
    pickerProps={field.prop === 'birthDate' ? { maximumDate: new Date() } : undefined}
    clearable={!field.required}
    onClear={() => set(null)}
    onSubmit={set}
  />
);

const ChoiceField = ({ field, value, set, look: { disabled, testID, ...look } }: InputProps) => (
  <DropdownSelect
    options={(field.values ?? []).map((option) => ({ value: option.value as string | number, label: option.label }))}
    value={value as string | number}
    handleSelect={set}
    disabled={disabled}
    textInputProps={look}
    testID={testID}
  />
);

const CheckField = ({ value, set, look: { hintMessage: _, ...look } }: InputProps) => (
  <Checkbox {...look} checked={!!value} onChange={set} />
);

/** The company that pays for the client. */
function PayerField({
  record,
  onChange,
  look,
}: Pick<ClientFormFieldProps, 'record' | 'onChange'> & Pick<InputProps, 'look'>) {
  const [isOpen, setOpen] = useState(false);
  const company = record.transferClient as BusinessClient | null | undefined;
  const { hintMessage: _, ...field } = look;
  return (
    <>
      <FieldButton
        {...field}
        aria-haspopup="dialog"
        rightIcon="expand-more"
        value={company?.transferClientName ?? ''}
        onPress={() => setOpen(true)}
        onClear={company ? () => onChange({ transferClientId: null, transferClient: null }) : undefined}
      />
      {isOpen && (
        <BusinessClientSearchModal
          onClose={() => setOpen(false)}
          onClientSelect={(transferClient) => {
            onChange({ transferClientId: transferClient.transferClientId, transferClient });
            setOpen(false);
          }}
        />
      )}
    </>
  );
}

const INPUTS: Readonly<Partial<Record<ClientFieldDefinition['type'], ComponentType<InputProps>>>> = {
  text: TextField,
  textMax: TextField,
  integer: NumberField,
  float: NumberField,
  date: DateField,
  multiSelect: ChoiceField,
  boolean: CheckField,
};

/** One field of a client's form. */
export function ClientFormField({ field, record, onChange, readonly, showErrors }: ClientFormFieldProps) {
  const mayDiscount = useSelector((state) => !!selectRights(state).ChangeClientDiscount);
  const look: InputProps['look'] = {
    label: `${fieldName(field)}${field.required ? ' *' : ''}`,
    translateLabel: false,
    disabled: readonly || !!field.readonly || (field.prop === 'discountId' && !mayDiscount),
    error: showErrors && isWrong(field, record),
    hintMessage: field.hint ?? undefined,
    testID: `client-${field.prop}`,
  };
  if (field.prop === 'transferClientId') return <PayerField record={record} onChange={onChange} look={look} />;
  const value = fieldValue(field, record);
  if (field.prop === 'termsAccepted') {
    const { disabled, error, testID } = look;
    return <TermsField {...{ value, onChange, disabled, error, testID }} />;
  }
  const Input = INPUTS[field.type];
  const set = (next: unknown): void => onChange(changeOf(field, next, record));
  return Input && <Input field={field} value={value} set={set} look={look} />;
}
