import type { IconButtonType } from '../buttons/iconButtonLook';
import { DeviceType, useDeviceType } from '../theme/deviceType';

/** How a round button looks in the header of a main screen, which is dark on a phone. */
export const useHeaderButtonType = (): IconButtonType =>
  useDeviceType() === DeviceType.Mobile ? 'header' : 'secondary';
