const THIS_MACHINE = /^https?:\/\/(localhost|127\.\d+\.\d+\.\d+|\[::1\])([:/]|$)/i;

/** Whether the device reports a network; what runs on this very machine answers without one. */
export const connectionAvailable = (address = ''): boolean =>
  globalThis.navigator?.onLine !== false || THIS_MACHINE.test(address);

/** Tells when the device has a network again, until the function that it gives is called. */
export function onNetworkReturn(listener: () => void): () => void {
  window.addEventListener('online', listener);
  return () => window.removeEventListener('online', listener);
}
