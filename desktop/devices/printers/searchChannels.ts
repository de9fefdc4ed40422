/*
 * Searches the network for receipt printers on request and lets a search be stopped by its
 * `scanId` or by the closing of the till. `searches` holds an abort controller for a search from
 * its start until it ends or is stopped. Progress goes out through `host.send` with the `scanId`,
 * while the result answers the request itself.
 */
import { connect } from 'node:net';
import type { PrinterSearchControls } from '../../../src/core/platform/printerSearch/printerSearch';
import { runIpPrinterDiscovery } from '../../../src/core/platform/printerSearch/printerSearch';
import type { Host } from '../../host';
import { findLanInterface, madeUpNetwork } from './lanInterface';

/** Searches the shop's network for receipt printers. `network` takes the place of the machine's own. */
export function answerPrinterSearches(host: Pick<Host, 'table' | 'send' | 'beforeQuit'>, network?: string): void {
  const searches = new Map<string, AbortController>();
  // Looked up anew at each call, so a change of network is noticed without a restart.
  const getLocalInterface = () => (network ? madeUpNetwork(network) : findLanInterface());
  const stop = (scanId: string): void => {
    searches.get(scanId)?.abort();
    searches.delete(scanId);
  };
  host.table.handle('hardware:getActiveLanInterface', getLocalInterface);
  host.table.handle('hardware:cancelDiscoverIpPrinters', ([scanId]) => stop(scanId));
  host.table.handle('hardware:discoverIpPrinters', async ([{ scanId, ...options }]) => {
    const search = new AbortController();
    searches.set(scanId, search);
    const controls: PrinterSearchControls = {
      signal: search.signal,
      onProgress: (progress) => host.send('hardware:ipPrinterDiscovery:progress', { scanId, progress }),
    };
    try {
      return await runIpPrinterDiscovery(options, controls, { getLocalInterface, createConnection: connect });
    } finally {
      searches.delete(scanId);
    }
  });
  host.beforeQuit(() => {
    // `stop` deletes the key just visited, which a Map allows during iteration without skipping
    // the others.
    for (const scanId of searches.keys()) stop(scanId);
  });
}
