import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PrintCodePage } from '@/core/constants/enums';
import type { DeviceFieldsProps } from '../DeviceForm';
import { Choice } from '../fields/Choice';
import { TestPrint } from './TestPrint';

export const useFieldStyles = makeThemedStyles({
  field: { boxSizing: 'border-box', width: 320, maxWidth: '100%' },
  port: { boxSizing: 'border-box', width: 140 },
});

const CODE_PAGES = [
  { value: '', label: 'labels.hardware.defaultCodePage' },
  { value: PrintCodePage.Cyrillic_PC866, label: 'labels.hardware.cyrillic' },
  { value: PrintCodePage.Arabic_WPC1256, label: 'labels.hardware.arabic' },
  { value: PrintCodePage.Baltic_WPC1257, label: 'labels.hardware.baltic' },
] as const;

export const CodePageChoice = ({ device, isEditing, change }: DeviceFieldsProps) => (
  <Choice
    label="labels.hardware.codepage"
    options={CODE_PAGES}
    value={(device.codePage ?? '') as (typeof CODE_PAGES)[number]['value']}
    disabled={!isEditing}
    choose={(codePage) => change((draft) => ({ ...draft, codePage }))}
  />
);

export const NameField = ({ device, isEditing, change }: DeviceFieldsProps) => (
  <TextInput
    label="labels.hardware.alias"
    value={device.alias ?? ''}
    disabled={!isEditing}
    onTextChange={(_, alias) => change((draft) => ({ ...draft, alias }))}
    style={useFieldStyles().field}
  />
);

/** What the forms of nearly all printers end with. */
export const LastFields = (fields: DeviceFieldsProps) => (
  <>
    <CodePageChoice {...fields} />
    <NameField {...fields} />
    <TestPrint device={fields.device} />
  </>
);
