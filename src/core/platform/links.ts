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
