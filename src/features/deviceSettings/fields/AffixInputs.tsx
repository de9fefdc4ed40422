/*
 * Shows and edits the prefix and suffix of a reader, and offers `setAffixes` to fill in both at
 * once after detection. An affix that is empty is stored as null and shown as an empty field.
 */
import { TextInput } from '@/components/inputs/TextInput';
import type { Device } from '@/features/devices/types';
import type { ChangeDevice, DeviceFieldsProps } from '../DeviceForm';

/**
 * The keys are the device's own property names, spelled as they are there; `satisfies` below
 * checks them against `Device`.
 */
const FIELDS = { customPrefix: 'labels.hardware.prefix', customSufix: 'labels.hardware.suffix' } as const;

/** Takes over what was learned of a reader. */
export const setAffixes =
  (change: ChangeDevice) =>
  (prefix: string, suffix: string): void =>
    change((draft) => ({ ...draft, customPrefix: prefix || null, customSufix: suffix || null }));

/** What the reader types around each code, in hex. */
export function AffixInputs({ device, isEditing, change }: DeviceFieldsProps) {
  return (['customPrefix', 'customSufix'] satisfies (keyof Device)[]).map((field) => (
    <TextInput
      key={field}
      label={FIELDS[field]}
      value={device[field] ?? ''}
      disabled={!isEditing}
      onTextChange={(_, text) => change((draft) => ({ ...draft, [field]: text || null }))}
    />
  ));
}
