import { useEffect, useState } from 'react';
import { TOPWISE_MANUFACTURERS } from '@/core/constants/codes';
import { deviceService } from '@/core/platform/deviceService';

/** Closes the app on handhelds that have no button of their own for it; nothing on all others. */
export function useExitApp(): (() => void) | undefined {
  const [isNeeded, setNeeded] = useState(false);
  useEffect(() => {
    deviceService()
      .manufacturer()
      .then((maker) => setNeeded(TOPWISE_MANUFACTURERS.includes(maker)))
      .catch(() => setNeeded(true));
  }, []);
  const device = deviceService();
  return isNeeded && device.exitApp ? () => device.exitApp?.() : undefined;
}
