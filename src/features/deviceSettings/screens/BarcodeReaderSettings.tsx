import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { AffixInputs, setAffixes } from '../fields/AffixInputs';
import { BarcodeAffixLearner } from '../fields/BarcodeAffixLearner';
import type { DeviceFormProps } from '../types';

const Fields = (fields: DeviceFieldsProps) => (
  <>
    <AffixInputs {...fields} />
    {fields.isEditing && <BarcodeAffixLearner onSet={setAffixes(fields.change)} />}
  </>
);

export const BarcodeReaderSettings = (form: DeviceFormProps) => <DeviceForm {...form} Fields={Fields} />;
