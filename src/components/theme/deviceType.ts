import { useSyncExternalStore } from 'react';
import { deviceService } from '@/core/platform/deviceService';
import { isTablet, platformName } from '@/core/platform/platform';

export const DeviceType = { Mobile: 'mobile', Tablet: 'tablet', Desktop: 'desktop' } as const;
export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

interface Device {
  platformName: typeof platformName;
  isTablet: boolean;
  isPortrait: boolean;
  /** Of the window. */
  width: number;
  height: number;
  /** What the device says that it is; only some Androids do. */
  ownWord?: string;
}

const UNITS_PER_INCH = 160;

/** The layout that a window gets: on the desktop by its width, on a handheld by the device. */
export function deviceTypeOf({ width, height, ...device }: Device): DeviceType {
  if (device.platformName === 'web') {
    if (width >= 1200) return DeviceType.Desktop;
    return width >= 1024 ? DeviceType.Tablet : DeviceType.Mobile;
  }
  if (!device.isTablet || device.isPortrait) return DeviceType.Mobile;
  if (device.platformName === 'ios') return DeviceType.Tablet;
  if (device.ownWord !== undefined) {
    const { Mobile, Desktop, Tablet } = DeviceType;
    return [Mobile, Desktop].find((type) => type === device.ownWord) ?? Tablet;
  }
  const diagonal = Math.hypot(width, height) / UNITS_PER_INCH;
  if (diagonal < 7) return DeviceType.Mobile;
  return diagonal < 13 ? DeviceType.Tablet : DeviceType.Desktop;
}

function onResize(changed: () => void): () => void {
  window.addEventListener('resize', changed);
  return () => window.removeEventListener('resize', changed);
}

let ownWord: string | undefined;
let answer: Promise<void> | undefined;

async function askDevice(): Promise<void> {
  ownWord = await deviceService().deviceType?.();
}

/** The device is asked once; until it has answered, the size of its screen decides. */
function onDeviceType(changed: () => void): () => void {
  if (platformName === 'android') {
    answer ??= askDevice().catch((error) => console.warn('The device does not say what it is:', error));
    answer.then(changed);
  }
  return onResize(changed);
}

/** Of the screen, not of the window; a square one counts as landscape. */
const isPortrait = (): boolean => window.screen.width < window.screen.height;

const currentDeviceType = (): DeviceType =>
  deviceTypeOf({
    platformName,
    isTablet,
    isPortrait: isPortrait(),
    width: window.innerWidth,
    height: window.innerHeight,
    ownWord,
  });

/** The component is drawn again when the device class changes, not at each change of the window's size. */
export const useDeviceType = (): DeviceType => useSyncExternalStore(onDeviceType, currentDeviceType);

export function useOrientation(): { isLandscape: boolean; isPortrait: boolean } {
  const portrait = useSyncExternalStore(onResize, isPortrait);
  return { isLandscape: !portrait, isPortrait: portrait };
}
