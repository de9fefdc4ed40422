import type { ComponentType } from 'react';
import { CashDrawerSettingsForm } from '@/features/deviceSettings/screens/CashDrawerSettingsForm';
import type { DeviceFormProps, FindForm } from '@/features/deviceSettings/types';
import { CASHBOX } from '@/features/devices/rules/models';

/** Which form shows, adds and changes the devices of a model. One without a form can't be used at this till. */
const deviceForms: readonly { models: readonly number[]; Form: ComponentType<DeviceFormProps> }[] = [
  { models: [CASHBOX], Form: CashDrawerSettingsForm },
];

export const findDeviceForm: FindForm = (model) => deviceForms.find(({ models }) => models.includes(model))?.Form;
