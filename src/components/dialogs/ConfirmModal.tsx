import { isWeb } from '@/core/platform/platform';
import type { SheetModalProps } from '../sheets/SheetModal';
import { SheetModal } from '../sheets/SheetModal';
import type { TitleProps } from '../text/label';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import type { CenteredModalProps } from './CenteredModal';
import { CenteredModal } from './CenteredModal';

export type ConfirmModalProps = TitleProps &
  Omit<CenteredModalProps, 'title' | 'translateTitle'> &
  Pick<SheetModalProps, 'mobileModalProps' | 'contentContainerStyle'>;

/** Every dialog of the till: in the middle of the page, or on a phone's own build a sheet from its lower edge. */
export function ConfirmModal({
  translateTitle = true,
  mobileModalProps,
  contentContainerStyle,
  size,
  fitWidth,
  scrollContent,
  ...dialog
}: ConfirmModalProps) {
  const isCentered = useDeviceType() !== DeviceType.Mobile || isWeb;
  if (isCentered) {
    const box = { size, fitWidth, scrollContent };
    return <CenteredModal {...dialog} {...box} translateTitle={translateTitle} />;
  }
  const sheet = { mobileModalProps, contentContainerStyle };
  return <SheetModal {...dialog} {...sheet} translateTitle={translateTitle} />;
}
