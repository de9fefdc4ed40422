/*
 * Searches the local network for receipt printers by the best way this device has: the desktop
 * host, then a native module, then connections made from the page itself. The first two run
 * outside the page and share `searchBy`, which ties progress and cancelling to one search by its
 * id. The page's own search needs a TCP client; without one the result is an empty list.
 */
import { hostApi } from '@/core/platform/hostApi';
import { nativeModule } from '@/core/platform/nativeModules';
import type {
  LanInterface,
  PrinterSearchControls,
  PrinterSearchOptions,
  PrinterSearchProgress,
} from '@/core/platform/printerSearch/printerSearch';
import { DISCOVERY_DEFAULTS, runIpPrinterDiscovery } from '@/core/platform/printerSearch/printerSearch';
import type { FoundPrinter } from '@/core/platform/printerSearch/probe';
import { tcpClient } from '@/core/platform/tcpClient';

/**
 * The native side gets the address and mask with the request, so they must be found out before the
 * search starts.
 */
type NativeSearch = typeof DISCOVERY_DEFAULTS & { scanId: string; localIp: string; subnetMask: string | null };

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    /** Searches without the page, for which hundreds of connections are heavy work on a handheld. */
    IpPrinterDiscovery: {
      discover(search: NativeSearch): Promise<FoundPrinter[]>;
      cancel(scanId: string): Promise<void>;
    };
  }
}

/** How this device hangs on the shop's network, as far as it tells. */
export const getActiveLanInterface = async (): Promise<LanInterface | null> =>
  (hostApi ? await hostApi.hardware.printer.getActiveLanInterface() : await globalThis.tillLanInterface?.()) ?? null;

/** What searches outside the page, and tells by the search's id how far it has got. */
interface Searcher {
  /**
   * The id is made by `searchBy` and has to travel with the request, as progress and cancelling
   * refer to it.
   */
  search(scanId: string): Promise<FoundPrinter[]>;
  cancel(scanId: string): Promise<void> | undefined;
  listen(listener: (event: { scanId: string; progress: PrinterSearchProgress }) => void): () => void;
}

async function searchBy(searcher: Searcher, { signal, onProgress }: PrinterSearchControls): Promise<FoundPrinter[]> {
  const scanId = crypto.randomUUID();
  // The listener is set before the search starts, so early progress isn't missed. It may also hear
  // of other searches, hence the comparison of ids.
  const stopListening = searcher.listen((event) => event.scanId === scanId && onProgress?.(event.progress));
  // Cancelling is a request whose own failure is ignored; the outcome still comes from the promise
  // of `search`.
  const cancel = (): void => void searcher.cancel(scanId)?.catch(() => {});
  signal?.addEventListener('abort', cancel);
  try {
    return await searcher.search(scanId);
  } finally {
    // Runs after success and failure alike: the signal may outlive this search, and a later abort
    // mustn't cancel one that is over.
    signal?.removeEventListener('abort', cancel);
    stopListening();
  }
}

async function searchNatively(
  options: PrinterSearchOptions,
  controls: PrinterSearchControls,
): Promise<FoundPrinter[] | null> {
  const native = nativeModule('IpPrinterDiscovery');
  const { discover, cancel } = native?.operations ?? {};
  // Null and an empty list differ: null says there is no native search and lets the caller try the
  // next way, while [] is a final answer, as when no network is found.
  if (!native || !discover) return null;
  const own = await getActiveLanInterface();
  if (!own) return [];
  const { ip: localIp, subnetMask } = own;
  return searchBy(
    {
      // Later entries win: options replace the defaults, but can't replace the id or the address.
      search: (scanId) => discover({ ...DISCOVERY_DEFAULTS, ...options, scanId, localIp, subnetMask }),
      cancel: (scanId) => cancel?.(scanId),
      listen: (listener) => native.listen('IpPrinterDiscoveryProgress', listener),
    },
    controls,
  );
}

/** Looks for receipt printers in the shop's network; finds none where this device has no way to them. */
export async function discoverIpPrintersOnLan(
  controls: PrinterSearchControls = {},
  options: PrinterSearchOptions = {},
): Promise<FoundPrinter[]> {
  const host = hostApi?.hardware.printer;
  if (host) {
    return searchBy(
      {
        search: (scanId) => host.discoverIpPrintersOnLan({ ...options, scanId }),
        cancel: host.cancelIpPrinterDiscovery,
        listen: host.onIpPrinterDiscoveryProgress,
      },
      controls,
    );
  }
  const found = await searchNatively(options, controls);
  const createConnection = tcpClient();
  // An empty array is truthy, so a native search that found nothing ends here and isn't repeated
  // from the page.
  if (found || !createConnection) return found ?? [];
  return runIpPrinterDiscovery(options, controls, { getLocalInterface: getActiveLanInterface, createConnection });
}
