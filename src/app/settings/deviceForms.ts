import type { ComponentType } from 'react';
import { PrinterSettingsForm } from '@/features/deviceSettings/printers/PrinterSettingsForm';
import { AdyenCloudTerminalSettings } from '@/features/deviceSettings/screens/AdyenCloudTerminalSettings';
import { BarcodeReaderSettings } from '@/features/deviceSettings/screens/BarcodeReaderSettings';
import {
  AshburnApplicationModeSetting,
  TopwiseHybridPaymentSetting,
  VoicecomConnectionView,
} from '@/features/deviceSettings/screens/BuiltInTerminalSettings';
import { CashDrawerSettingsForm } from '@/features/deviceSettings/screens/CashDrawerSettingsForm';
import { ComScaleSettingsForm } from '@/features/deviceSettings/screens/ComScaleSettingsForm';
import { DistanceReaderSettingsForm } from '@/features/deviceSettings/screens/DistanceReaderSettingsForm';
import { IdCardReaderSettingsForm } from '@/features/deviceSettings/screens/IdCardReaderSettingsForm';
import { IngenicoSettingsForm } from '@/features/deviceSettings/screens/IngenicoSettingsForm';
import { MagnetCardReaderSettings } from '@/features/deviceSettings/screens/MagnetCardReaderSettings';
import {
  AdyenCardReaderSettings,
  AdyenTerminalSettings,
  ZiinaTerminalSettings,
} from '@/features/deviceSettings/screens/OnDevicePaymentSettings';
import { PayntPairingForm } from '@/features/deviceSettings/screens/PayntPairingForm';
import { SunMiScaleSettings } from '@/features/deviceSettings/screens/SunMiScaleSettings';
import type { DeviceFormProps, FindForm } from '@/features/deviceSettings/types';
import { deviceModels } from '@/features/devices/facts';
import { DEDICATED_ID_CARD_READERS, DISTANCE_READERS, MAGNET_CARD_READERS } from '@/features/devices/rules/modelLists';
import * as models from '@/features/devices/rules/models';

/** Which form shows, adds and changes the devices of a model. One without a form can't be used at this till. */
const deviceForms: readonly { models: readonly number[]; Form: ComponentType<DeviceFormProps> }[] = [
  { models: deviceModels.filter(({ prints }) => prints).map(({ model }) => model), Form: PrinterSettingsForm },
  { models: [models.CASHBOX], Form: CashDrawerSettingsForm },
  { models: [models.BARCODE_READER_CUSTOM], Form: BarcodeReaderSettings },
  { models: MAGNET_CARD_READERS, Form: MagnetCardReaderSettings },
  { models: DISTANCE_READERS, Form: DistanceReaderSettingsForm },
  { models: DEDICATED_ID_CARD_READERS, Form: IdCardReaderSettingsForm },
  {
    models: [models.INGENICO_CARD_PAYMENT_TERMINAL, models.INGENICO_TERMINAL_PRINTER],
    Form: IngenicoSettingsForm,
  },
  { models: [models.ADYEN_PAYMENT, models.ADYEN_PRINTER], Form: AdyenCloudTerminalSettings },
  { models: [models.PAYNT_PAX_LOCAL_LINK], Form: PayntPairingForm },
  { models: [models.INGENICO_DX8000_PAYMENT, models.INGENICO_DX8000_PRINTER], Form: VoicecomConnectionView },
  { models: [models.TOPWISE_PAYMENT, models.TOPWISE_PRINTER], Form: TopwiseHybridPaymentSetting },
  {
    models: [models.ASHBURN_CARD_PAYMENT_TERMINAL, models.ASHBURN_PRINTER],
    Form: AshburnApplicationModeSetting,
  },
  { models: [models.ADYEN_TAP_TO_PAY], Form: AdyenTerminalSettings },
  { models: [models.ADYEN_NYC1_CARD_READER], Form: AdyenCardReaderSettings },
  { models: [models.ZIINA_TAP_TO_PAY], Form: ZiinaTerminalSettings },
  { models: [models.COM_SCALE], Form: ComScaleSettingsForm },
  { models: [models.SUN_MI_S2_SCALE], Form: SunMiScaleSettings },
];

export const findDeviceForm: FindForm = (model) => deviceForms.find((form) => form.models.includes(model))?.Form;
