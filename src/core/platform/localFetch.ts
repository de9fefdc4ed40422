import type { RelayRequest, RelayResult } from '../../../desktop/bridge/records';
import { hostApi } from './hostApi';

/** Asks a device on the shop's own network over HTTPS, though it signs for itself. Never rejects. */
export type LocalFetch = (request: RelayRequest) => Promise<RelayResult>;

declare global {
  /**
   * A handheld's own way to such devices: its shell sets it before the page's first script. It repeats no request by itself,
   * whatever breaks: a terminal would charge the card twice.
   */
  var tillLocalFetch: LocalFetch | undefined;
}

/** Nothing in a plain browser, which talks to no device that signs for itself. */
export const localFetch = (): LocalFetch | null => hostApi?.nodeFetch.fetch ?? globalThis.tillLocalFetch ?? null;
