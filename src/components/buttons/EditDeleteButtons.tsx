/*
 * Shows an edit button, a delete button or both, side by side or, on a phone, one below the other.
 * The deletion itself is left to the caller: the button only calls `openDeleteConfirmationModal`.
 */
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { Button } from './Button';

interface EditDeleteButtonsProps {
  /**
   * Each flag shows its button. A handler without its flag has no effect.
   */
  editable?: boolean;
  deletable?: boolean;
  openEditModal?: () => void;
  openDeleteConfirmationModal?: () => void;
}

/**
 * The device type is an argument because it changes the direction of the row as well as the margin
 * above it.
 */
const useStyles = makeThemedStyles((theme, deviceType: DeviceType) => ({
  row:
    deviceType === DeviceType.Mobile
      ? { display: 'flex', flexDirection: 'column', gap: 16, marginTop: 16 }
      : { display: 'flex', gap: 16, marginTop: theme.sizing.spacing[80] },
}));

/** At the foot of a device's settings. */
export function EditDeleteButtons({
  editable,
  deletable,
  openEditModal,
  openDeleteConfirmationModal,
}: EditDeleteButtonsProps) {
  const styles = useStyles(useDeviceType());
  // Without this an empty row would still take up its top margin. It stands after the hooks, which
  // have to run on each render.
  if (!editable && !deletable) return null;
  return (
    <div className={styles.row}>
      {editable && (
        <Button
          label="labels.button.edit"
          type="secondary"
          leftIcon="MaterialIcons/pencil-outline"
          onPress={openEditModal}
        />
      )}
      {deletable && (
        <Button
          label="labels.button.delete"
          type="errorSecondary"
          leftIcon="delete-outline"
          onPress={openDeleteConfirmationModal}
        />
      )}
    </div>
  );
}
