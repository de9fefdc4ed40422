import type { ComponentType } from 'react';
import type { Device } from '@/features/devices/types';

/** What the buttons at the foot of a stored device take. */
export interface FooterButtons {
  editable: boolean;
  deletable: boolean;
  openDeleteConfirmationModal: () => void;
}

/**
 * What every model's form takes: it is the last step of adding a device, and afterwards shows and changes it.
 * `DeviceForm` draws the usual ones; `app/settings/deviceForms.ts` says which model has which.
 */
export interface DeviceFormProps {
  device: Device;
  /** The device is new: its form is filled in and saved where it stands. */
  isAdd: boolean;
  /** From a new device back to the choice of its model. */
  handleBack: () => void;
  /** The device is saved. */
  onExitEdit: () => void;
  footerButtonsRequiredProps: FooterButtons;
}

/** The form of a model; nothing for one that can't be used here. */
export type FindForm = (model: number) => ComponentType<DeviceFormProps> | undefined;
