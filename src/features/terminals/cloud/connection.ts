/*
 * Asks through the back office, with GET requests, which terminals are connected: one by its id,
 * or those of a whole store. Both functions build a path that `sendRequest` completes, and keep
 * nothing between calls.
 */
import type { ThunkAction } from '@/core/store/thunk';
import type { SendOptions } from './proxy';
import { sendRequest } from './proxy';

/** Whether the terminal is connected to its maker's cloud. */
export const getTerminalStatus =
  (poiid: string, apiAddress: string, options?: SendOptions): ThunkAction<Promise<boolean>> =>
  async (_dispatch, getState) => {
    const path = `/devices/${encodeURIComponent(poiid)}/status`;
    const answer = await sendRequest<{ status?: string } | null>(
      getState(),
      { path, apiAddress, method: 'GET' },
      options,
    );
    // An empty answer or another status counts as not connected, but a failed request rejects
    // instead of giving false.
    return answer?.status === 'ONLINE';
  };

export interface ConnectedTerminal {
  model: string;
  serialNumber: string;
}

/** The terminals of one sale point that are connected now. */
export const getMerchantTerminals =
  (storeReference: string, apiAddress: string, options?: SendOptions): ThunkAction<Promise<ConnectedTerminal[]>> =>
  async (_dispatch, getState) => {
    const path = `/connectedDevices?store=${encodeURIComponent(storeReference)}`;
    const answer = await sendRequest<{ uniqueDeviceIds?: string[] } | null>(
      getState(),
      { path, apiAddress, method: 'GET' },
      options,
    );
    return (answer?.uniqueDeviceIds ?? []).map((id) => {
      // Only the first dash separates: `AB-12-3` gives the model `AB` and the serial number
      // `12-3`.
      const at = id.indexOf('-');
      return { model: id.slice(0, at), serialNumber: id.slice(at + 1) };
    });
  };
