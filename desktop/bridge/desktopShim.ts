import type { HostLink } from './hostApi';

/** What any page of the desktop may ask of the system; found as `desktopShim` on the page's window. */
export type DesktopShim = ReturnType<typeof createDesktopShim>;

export function createDesktopShim(link: HostLink, launchUrl: string | null) {
  return {
    /** The address that the till was started with. */
    launchUrl,
    /** In the program that the system has for it. */
    openUrl: (url: string) => link.request('shim:openUrl', url),
    /** The till was started again, with an address, while it ran. */
    onOpenedWithUrl: (listener: (url: string) => void) => link.listen('shim:openedWithUrl', listener),
  };
}
