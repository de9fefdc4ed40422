import { useSyncExternalStore } from 'react';

export const DeviceType = { Mobile: 'mobile', Tablet: 'tablet', Desktop: 'desktop' } as const;
export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

/** The layout that a window of this width gets. */
export function deviceTypeForWidth(width: number): DeviceType {
  if (width >= 1200) return DeviceType.Desktop;
  return width >= 1024 ? DeviceType.Tablet : DeviceType.Mobile;
}

function onResize(changed: () => void): () => void {
  window.addEventListener('resize', changed);
  return () => window.removeEventListener('resize', changed);
}

const currentDeviceType = (): DeviceType => deviceTypeForWidth(window.innerWidth);

/** The window's device class; the component is drawn again when the class changes, not at each resize. */
export const useDeviceType = (): DeviceType => useSyncExternalStore(onResize, currentDeviceType);

const isLandscape = (): boolean => window.screen.width >= window.screen.height;

/** How the screen (not the window) is held; a square one counts as landscape. */
export function useOrientation(): { isLandscape: boolean; isPortrait: boolean } {
  const landscape = useSyncExternalStore(onResize, isLandscape);
  return { isLandscape: landscape, isPortrait: !landscape };
}
