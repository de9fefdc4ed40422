import type { DesktopShim } from '../../../desktop/bridge/desktopShim';

declare global {
  interface Window {
    /** Laid on the window by the desktop host before the page's first script. */
    desktopShim?: DesktopShim;
  }
}

/** Opens a web address, a mail or a telephone number in the program that the system has for it. */
export async function openOutside(url: string): Promise<void> {
  if (window.desktopShim) await window.desktopShim.openUrl(url);
  else window.open(url, '_blank', 'noopener');
}

/** The address that the till was started with. */
export const getLaunchUrl = (): string | null => globalThis.window?.desktopShim?.launchUrl ?? null;

/** Called when the till is started again, with an address, while it runs. Gives the function that stops it. */
export const onOpenedWithUrl = (listener: (url: string) => void): (() => void) =>
  globalThis.window?.desktopShim?.onOpenedWithUrl(listener) ?? (() => {});
