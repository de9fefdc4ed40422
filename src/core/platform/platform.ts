import { hostApi } from './hostApi';

declare global {
  /** Set by a handheld's shell before the page's first script; absent on the desktop and in a plain browser. */
  var handheldPlatform: 'android' | 'ios' | undefined;
  /** On Android the API level. */
  var handheldPlatformVersion: string | number | undefined;
}

export const platformName: 'web' | 'android' | 'ios' = globalThis.handheldPlatform ?? 'web';

export const platformVersion = globalThis.handheldPlatformVersion ?? '';

/** The desktop's page, as opposed to a handheld's. */
export const isWeb = platformName === 'web';

const { width = 0, height = 0 } = globalThis.screen ?? {};

/** A handheld with the screen of a tablet, however it is held. */
export const isTablet = !isWeb && Math.min(width, height) >= 600;

/** This page is the window that faces the guest. */
export const isWebSecondaryDisplay =
  isWeb && new URLSearchParams(globalThis.location?.search).get('secondaryDisplay') === 'true';

export const isDesktopWindows = (): boolean => hostApi?.platform === 'win32';
