import type { Toaster } from '@/core/toaster/types';
import { Specimens } from '../gallery/Specimens';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { ToastMessage } from './ToastMessage';

const base = { duration: 0, message: 'The data are up to date' };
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

export default function ToastsGallery() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <Specimens name="Normal, success, warning, danger">
      {toasts.map((toast) => (
        <ToastMessage key={toast.id} toast={toast} isMobile={isMobile} removeToast={() => {}} />
      ))}
    </Specimens>
  );
}
