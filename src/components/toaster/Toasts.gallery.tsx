/*
 * Shows toasts in two settings: raised through the store while a modal is open, and laid out as
 * standing specimens. In the first, the primary button of either modal calls one shared function
 * that dispatches to the store, with a root ToasterHost mounted beside the openers. The second
 * bypasses the store and draws each entry of a constant list directly, with a removal callback
 * that does nothing.
 */
import { store } from '@/core/store/holder';
import type { Toaster } from '@/core/toaster/types';
import { ConfirmModal } from '../dialogs/ConfirmModal';
import { GalleryStore } from '../gallery/GalleryStore';
import { Opener } from '../gallery/Opener';
import { Specimens } from '../gallery/Specimens';
import { SheetModal } from '../sheets/SheetModal';
import { ThemedText } from '../text/ThemedText';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { ToasterHost } from './ToasterHost';
import { ToastMessage } from './ToastMessage';

const base = { duration: 0, message: 'The data are up to date' };
/**
 * base is spread first, so an entry can replace its message, as the danger one does with a long
 * text. The ids double as React keys and must stay distinct.
 */
const toasts: Toaster[] = [
  { ...base, id: 'normal', type: 'normal', icon: 'moped', subMessage: 'Order 12 for Anna' },
  { ...base, id: 'success', type: 'success' },
  { ...base, id: 'warning', type: 'warning', icon: 'lock-alert-outline' },
  {
    ...base,
    id: 'danger',
    type: 'danger',
    message:
      'The printer in the kitchen does not answer. Look whether it has paper and power, then print the order again.',
    onPress: () => {},
  },
];

/**
 * The store is looked up at the press, not when the module loads. Repeated presses send the same
 * id, 'saved'.
 */
const raise = () =>
  store.dispatch({
    type: 'TOASTER_APPEAR',
    toast: { id: 'saved', type: 'success', message: 'Saved', duration: 60_000 },
  });

export default function ToastsGallery() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <GalleryStore>
      <ToasterHost isRoot />
      <Specimens name="Over a dialog, in a sheet">
        <Opener name="Order">
          {(visible, close) => (
            <SheetModal visible={visible} onClose={close} title="Kitchen" onPrimaryPress={raise}>
              <ThemedText>Four soups and two salads, then the main courses for everybody at the table.</ThemedText>
            </SheetModal>
          )}
        </Opener>
        <Opener name="Save">
          {(visible, close) => (
            <ConfirmModal
              visible={visible}
              onClose={close}
              translateTitle={false}
              title="Settings"
              onPrimaryPress={raise}
            />
          )}
        </Opener>
      </Specimens>
      <Specimens name="Normal, success, warning, danger">
        {toasts.map((toast) => (
          <ToastMessage key={toast.id} toast={toast} isMobile={isMobile} removeToast={() => {}} />
        ))}
      </Specimens>
    </GalleryStore>
  );
}
