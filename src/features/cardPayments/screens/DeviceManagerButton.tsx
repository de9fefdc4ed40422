/*
 * Opens the card reader's device manager at the press of a button, and shows the error's text if
 * that fails.
 */
import { Button } from '@/components/buttons/Button';
import { messageOf } from '@/core/api/errors';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { launchCardReaderDeviceManager } from '@/features/terminals/sdk/cardReader/operations';

/** The maker's own screen finds a reader that has lost its connection. */
export function DeviceManagerButton() {
  const dispatch = useDispatch();
  const open = async (): Promise<void> => {
    // Caught here, so a failed launch ends in the toaster and doesn't reject the press handler.
    await dispatch(launchCardReaderDeviceManager()).catch((error) => {
      showToaster(messageOf(error), { type: 'error', disableTranslate: true });
    });
  };
  return <Button type="secondary" label="labels.hardware.openDeviceManager" onPress={open} />;
}
