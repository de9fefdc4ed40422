import type { TcpConnect } from '../tcpClient';
import type { FoundPrinter } from './probe';
import { isWorkstation, probeRawPrintingPort } from './probe';
import { enumerateScanTargets, getNetworkAndBroadcast, ipv4ToUint32, ipv4Uint32ToString } from './subnet';

/** How this device hangs on the shop's network. */
export interface LanInterface {
  ip: string;
  subnetMask: string | null;
  socketInterface: 'wifi' | 'ethernet';
}

export const DISCOVERY_DEFAULTS = {
  /** Where printers take receipts as they are. */
  port: 9100,
  connectTimeoutMs: 400,
  identityReadTimeoutMs: 450,
  /** Addresses that are tried at the same time. */
  concurrency: 36,
  maxHosts: 512,
  excludeLocalDevice: true,
};

export interface PrinterSearchProgress {
  scanned: number;
  total: number;
  found: FoundPrinter[];
  /** The network that is searched, and how many bits of its addresses name it. */
  localIp: string;
  cidrBits: number;
}

export type PrinterSearchOptions = Partial<typeof DISCOVERY_DEFAULTS>;

export interface PrinterSearchControls {
  signal?: AbortSignal;
  onProgress?: (progress: PrinterSearchProgress) => void;
}

interface Means {
  getLocalInterface: () => LanInterface | null | Promise<LanInterface | null>;
  createConnection: TcpConnect;
}

/** Some work through the items side by side, until there are none left or somebody has had enough. */
async function runPool<T>(
  items: readonly T[],
  concurrency: number,
  signal: AbortSignal | undefined,
  worker: (item: T) => Promise<void>,
): Promise<void> {
  const left = items.values();
  const work = async (): Promise<void> => {
    for (const item of left) {
      if (signal?.aborted) return;
      await worker(item);
    }
  };
  await Promise.all(Array.from({ length: Math.min(Math.max(1, concurrency), items.length) }, work));
}

const addressOf = ({ ipAddress }: FoundPrinter): number => ipv4ToUint32(ipAddress) ?? 0;
const sortDiscoveredByIpv4 = (a: FoundPrinter, b: FoundPrinter): number => addressOf(a) - addressOf(b);

const given = (options: PrinterSearchOptions): PrinterSearchOptions =>
  Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined));

/** Looks for receipt printers at every address of the shop's network. */
export async function runIpPrinterDiscovery(
  options: PrinterSearchOptions,
  { signal, onProgress }: PrinterSearchControls,
  { getLocalInterface, createConnection }: Means,
): Promise<FoundPrinter[]> {
  const { port, connectTimeoutMs, identityReadTimeoutMs, concurrency, maxHosts, excludeLocalDevice } = {
    ...DISCOVERY_DEFAULTS,
    ...given(options),
  };
  const own = await getLocalInterface();
  const ip = ipv4ToUint32(own?.ip ?? '');
  if (!own || !ip) return [];
  const { network, popcount } = getNetworkAndBroadcast(ip, own.subnetMask);
  const targets = enumerateScanTargets(own.ip, own.subnetMask, maxHosts).filter(
    (address) => !excludeLocalDevice || address !== own.ip,
  );
  const found: FoundPrinter[] = [];
  let scanned = 0;
  const report = (): void =>
    onProgress?.({
      scanned,
      total: targets.length,
      found: found.toSorted(sortDiscoveredByIpv4),
      localIp: ipv4Uint32ToString(network),
      cidrBits: popcount,
    });
  report();
  await runPool(targets, concurrency, signal, async (host) => {
    if (await isWorkstation(host, createConnection)) return;
    const printer = await probeRawPrintingPort(host, port, connectTimeoutMs, identityReadTimeoutMs, createConnection);
    scanned += 1;
    if (printer) found.push(printer);
    report();
  });
  return found.toSorted(sortDiscoveredByIpv4);
}
