/*
 * Frames the fields of any device type with what is needed to save them. A new device is edited in
 * place, while a stored one is shown read-only and edited as a copy in a dialog. Both ways save in
 * the same order: `prepare` on the draft, then the store, then leaving the edit mode. Changes stay
 * in the local draft until then, so cancelling needs no undo.
 */
import type { ComponentType, ReactNode } from 'react';
import { useState } from 'react';
import { EditDeleteButtons } from '@/components/buttons/EditDeleteButtons';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ModalFooter } from '@/components/dialogs/ModalFooter';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { completeDevice } from '@/features/devices/rules/completeDevice';
import { getTitleKey } from '@/features/devices/rules/titles';
import type { Device } from '@/features/devices/types';
import { addDevice, updateDevice } from '@/features/hardware/operations/changeDevices';
import type { DeviceFormProps } from './types';

/**
 * Takes an updater and not a device, so that two changes in a row build on each other instead of
 * the later one dropping the earlier.
 */
export type ChangeDevice = (change: (device: Device) => Device) => void;

export interface DeviceFieldsProps {
  /** The stored device, or the copy of it that is being changed. */
  device: Device;
  isEditing: boolean;
  change: ChangeDevice;
}

type FormProps = DeviceFormProps & {
  /**
   * Pass a component defined outside of rendering: one created anew on each render would be
   * remounted, and its inputs would lose their focus.
   */
  Fields: ComponentType<DeviceFieldsProps>;
  /** Whether it can be saved like that. */
  isComplete?: (device: Device) => boolean;
  /** What has to be done on the device itself before it is saved. False when that failed, which the user has heard. */
  prepare?: (device: Device) => Promise<boolean>;
};

const useStyles = makeThemedStyles(({ sizing }) => ({
  fields: { display: 'flex', flexDirection: 'column', alignItems: 'flex-start', gap: sizing.spacing[40] },
}));

const Frame = ({ children }: { children: ReactNode }) => <div className={useStyles().fields}>{children}</div>;

/**
 * Defaults for forms without conditions: the draft can always be saved, and there is nothing to
 * prepare.
 */
const always = (): boolean => true;
const nothingToDo = async (): Promise<boolean> => true;

function NewDevice({ device, Fields, isComplete = always, prepare = nothingToDo, handleBack, onExitEdit }: FormProps) {
  const dispatch = useDispatch();
  // Completed once, on mount; a later change of the `device` prop does not reach the draft.
  const [draft, change] = useState(() => completeDevice(device));
  const save = async (): Promise<void> => {
    // False ends the save here: nothing is stored and the form stays open with its draft.
    if (!(await prepare(draft))) return;
    await dispatch(addDevice(draft));
    onExitEdit();
  };
  return (
    <>
      <Frame>
        <Fields device={draft} isEditing change={change} />
      </Frame>
      <ModalFooter handleBack={handleBack} handleSave={save} isSaveDisabled={!isComplete(draft)} />
    </>
  );
}

function StoredDevice({
  device,
  Fields,
  isComplete = always,
  prepare = nothingToDo,
  onExitEdit,
  footerButtonsRequiredProps,
}: FormProps) {
  const dispatch = useDispatch();
  const [isOpen, setOpen] = useState(false);
  // The dialog renders its fields while it is closed too, so the draft needs a device from the
  // start; `open` replaces it.
  const [draft, change] = useState(device);
  const open = (): void => {
    // Starts each edit from the stored device, which also discards what an earlier, cancelled edit
    // left in the draft.
    change(completeDevice(device));
    setOpen(true);
  };
  const close = (): void => setOpen(false);
  const save = async (): Promise<void> => {
    if (!(await prepare(draft))) return;
    await dispatch(updateDevice(draft));
    // Comes after the awaited update, so an update that throws leaves the dialog open.
    close();
    onExitEdit();
  };
  return (
    <>
      <Frame>
        <Fields device={completeDevice(device)} isEditing={false} change={change} />
      </Frame>
      <EditDeleteButtons {...footerButtonsRequiredProps} openEditModal={open} />
      <ConfirmModal
        visible={isOpen}
        title={getTitleKey(device.deviceId)}
        onClose={close}
        onSecondaryPress={close}
        primaryButtonLabel="labels.button.save"
        primaryDisabled={!isComplete(draft)}
        onPrimaryPress={save}
      >
        <Frame>
          <Fields device={draft} isEditing change={change} />
        </Frame>
      </ConfirmModal>
    </>
  );
}

/** The usual form: the fields of a new device with their way on, or those of a stored one, which a dialog changes. */
export const DeviceForm = (props: FormProps) => (props.isAdd ? <NewDevice {...props} /> : <StoredDevice {...props} />);
