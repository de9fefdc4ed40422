import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceForm } from '../DeviceForm';
import type { DeviceFormProps } from '../types';

const Fields = () => <TranslatedText value="labels.hardware.cashDrawerDescription" />;

/** There is nothing to set: the receipt printer opens the drawer. */
export function CashDrawerSettingsForm({ footerButtonsRequiredProps, ...form }: DeviceFormProps) {
  return (
    <DeviceForm
      {...form}
      Fields={Fields}
      footerButtonsRequiredProps={{ ...footerButtonsRequiredProps, editable: false }}
    />
  );
}
