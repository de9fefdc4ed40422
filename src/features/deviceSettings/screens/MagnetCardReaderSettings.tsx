import { deviceFacts } from '@/features/devices/facts';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { AffixInputs, setAffixes } from '../fields/AffixInputs';
import { CapturedKeysPanel } from '../fields/CapturedKeysPanel';
import type { DeviceFormProps } from '../types';

/** What one model types is known, and can't be changed: a card only shows whether it does. */
function Fields({ device, isEditing, change }: DeviceFieldsProps) {
  const { isFixed } = deviceFacts(device.deviceId) ?? {};
  return (
    <>
      <AffixInputs device={device} isEditing={isEditing && !isFixed} change={change} />
      {isEditing && <CapturedKeysPanel reader={device} onDetect={isFixed ? () => {} : setAffixes(change)} />}
    </>
  );
}

/** The stored values of that model may be older than what is known now. */
function withKnownAffixes({ device, ...form }: DeviceFormProps): DeviceFormProps {
  const { isFixed, baseConfig } = deviceFacts(device.deviceId) ?? {};
  return { ...form, device: isFixed ? { ...device, ...baseConfig } : device };
}

export const MagnetCardReaderSettings = (form: DeviceFormProps) => (
  <DeviceForm {...withKnownAffixes(form)} Fields={Fields} />
);
