/*
 * Searches a small loopback network in which simulated printers listen on several 127.0.0.x
 * addresses. The interface lookup and the connection function are passed in, so the tests choose
 * the network and can redirect or count connections. The last table checks separately which
 * addresses a mask yields.
 */
import { connect } from 'node:net';
import { afterEach, expect, it } from 'vitest';
import type { Printer } from '../../../../backoffice/printer';
import { startPrinter } from '../../../../backoffice/printer';
import type { TcpConnect } from '../tcpClient';
import type { PrinterSearchProgress } from './printerSearch';
import { runIpPrinterDiscovery } from './printerSearch';
import { enumerateScanTargets } from './subnet';

const running: Printer[] = [];

afterEach(async () => {
  // `splice(0)` empties the list as it hands the printers over, so the next test starts with none.
  await Promise.all(running.splice(0).map(({ stop }) => stop()));
});

/**
 * Port 0 leaves the choice to the system; the port returned is then reused on other addresses,
 * because a search looks for printers on one port.
 */
async function start(host: string, name?: string, port = 0): Promise<number> {
  const printer = await startPrinter(port, undefined, { host, name });
  running.push(printer);
  return printer.port;
}

const getLocalInterface = () =>
  ({ ip: '127.0.0.9', subnetMask: '255.255.255.240', socketInterface: 'ethernet' }) as const;

it('finds the printers of the network by the names that they give themselves, and passes over computers', async () => {
  const port = await start('127.0.0.12');
  await start('127.0.0.3', '_MAKER\0_TM_80\0\x1f\r\n', port);
  await start('127.0.0.4', '_a computer\0', port);
  const reports: PrinterSearchProgress[] = [];
  const createConnection: TcpConnect = (address) =>
    connect({ ...address, port: address.host === '127.0.0.4' && address.port === 445 ? port : address.port });

  const found = await runIpPrinterDiscovery(
    { port, identityReadTimeoutMs: 200 },
    { onProgress: (progress) => reports.push(progress) },
    { getLocalInterface, createConnection },
  );
  // Ordered by number: .3 comes before .12, though it started later and sorts after it as text.
  expect(found).toEqual([
    { ipAddress: '127.0.0.3', port, deviceName: 'MAKER TM 80' },
    { ipAddress: '127.0.0.12', port },
  ]);
  const network = { total: 13, localIp: '127.0.0.0', cidrBits: 28 };
  expect(reports.at(0)).toEqual({ ...network, scanned: 0, found: [] });
  expect(reports.at(-1)).toEqual({ ...network, scanned: 12, found });
  // Looking for printers must not make any of them print.
  expect(running.flatMap(({ printed }) => printed)).toEqual([]);
});

it('tries no further address once it is stopped', async () => {
  const stop = new AbortController();
  const tried = new Set<string>();
  const createConnection: TcpConnect = (address) => {
    tried.add(address.host);
    stop.abort();
    return connect({ ...address, port: 1 });
  };
  // The controller itself serves as the options, since it has a `signal`.
  await runIpPrinterDiscovery({}, stop, { getLocalInterface, createConnection });
  expect([...tried]).toEqual(['127.0.0.1']);
});

it.each([
  ['192.168.1.20', '255.255.255.0', 254, '192.168.1.1'],
  ['192.168.1.20', null, 254, '192.168.1.1'],
  ['10.1.3.20', '255.255.254.0', 510, '10.1.2.1'],
  ['10.1.3.20', '255.255.0.0', 254, '10.1.3.1'],
  ['192.168.1.5', '255.255.255.252', 2, '192.168.1.5'],
  ['192.168.1.5', '255.255.255.255', 254, '192.168.1.1'],
  ['192.168.1.256', null, 0, undefined],
])('%s in %s has %i neighbours, from %s', (ip, mask, count, first) => {
  const targets = enumerateScanTargets(ip, mask, 512);
  expect([targets.length, targets[0]]).toEqual([count, first]);
});
