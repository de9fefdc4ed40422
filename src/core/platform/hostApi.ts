import type { HostApi } from '../../../desktop/bridge/hostApi';

declare global {
  /** Laid on the window by the desktop host before the page's first script. */
  interface Window {
    hostApi?: HostApi;
  }
}

/** The desktop host; nothing on a handheld and in a plain browser. */
export let hostApi: HostApi | undefined = globalThis.window?.hostApi;

/** A test or a simulation brings its own host. */
export function setHostApi(api: HostApi | undefined): void {
  hostApi = api;
}
