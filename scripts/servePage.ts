import { readFile } from 'node:fs/promises';
import type { IncomingMessage, Server } from 'node:http';
import { createServer } from 'node:http';
import { connect } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { WebSocketServer } from 'ws';
import { listen } from '../backoffice/listen';
import type { RelayRequest, RelayResult } from '../desktop/bridge/records';
import { contentPolicy, withContentPolicy } from '../desktop/contentPolicy';
import { relay } from '../desktop/files/relay';
import { readBody } from '../desktop/files/webRequest';
import { PAGE_FILE_TYPES } from '../desktop/pageFiles';
import { runIpPrinterDiscovery } from '../src/core/platform/printerSearch/printerSearch';
import type { FoundPrinter } from '../src/core/platform/printerSearch/probe';

const DEVICES = '/devices/';

export interface PageOptions {
  /** The back office that the till shall ask. */
  api: string;
  /** The business register's public service. */
  businessRegister?: string;
  /** The folder of the built page. */
  folder?: string;
  port?: number;
  /** Printers and terminals on this machine, by their ports, that the page may use: a browser itself reaches none. */
  devices?: readonly number[];
  /** What a handheld's shell does before the page's first script. */
  shell?: string;
  /** Sent with every file. */
  headers?: Record<string, string>;
}

export interface ServedPage {
  address: string;
  stop: () => Promise<void>;
}

/** Connects the page to a device; another site's page has no business there. */
function connectDevices(server: Server, devices: readonly number[]): void {
  const lines = new WebSocketServer({ noServer: true });
  server.on('upgrade', (request, socket, head) => {
    const { host, origin } = request.headers;
    const [address = '', port] = request.url?.slice(DEVICES.length).split(':') ?? [];
    const isOwn = /^127(\.\d+){3}$/.test(address) && devices.includes(Number(port));
    if (origin !== `http://${host}` || !isOwn) return void socket.destroy();
    lines.handleUpgrade(request, socket, head, (line) => {
      const device = connect(Number(port), address);
      device.on('connect', () => line.send('connect'));
      device.on('data', (bytes) => line.send(bytes));
      device.on('error', () => {});
      device.on('close', () => line.close());
      line.on('message', (bytes, isBinary) => (isBinary ? device.write(bytes as Buffer) : device.end()));
      line.on('close', () => device.destroy());
    });
  });
}

/** Passes a request on to a device that signs for itself, as the desktop host does. */
async function relayToDevice(request: IncomingMessage, devices: readonly number[]): Promise<RelayResult> {
  const { host, origin } = request.headers;
  const asked = JSON.parse((await readBody(request)).toString()) as RelayRequest;
  const { hostname, port } = new URL(asked.url);
  const isOwn = origin === `http://${host}` && hostname === '127.0.0.1' && devices.includes(Number(port));
  if (!isOwn) throw new Error('This page may not talk to that device');
  return relay(asked);
}

/** Looks for printers as a handheld's own search does; it finds those of this machine. */
async function searchPrinters(request: IncomingMessage): Promise<FoundPrinter[]> {
  const { localIp: ip, subnetMask, ...options } = JSON.parse((await readBody(request)).toString());
  const own = { ip, subnetMask, socketInterface: 'ethernet' } as const;
  const isNear = ip.startsWith('127.') && request.headers.origin === `http://${request.headers.host}`;
  return isNear ? runIpPrinterDiscovery(options, {}, { getLocalInterface: () => own, createConnection: connect }) : [];
}

/** Serves the built page to browsers on this machine, without the desktop host. */
export async function servePage(options: PageOptions): Promise<ServedPage> {
  const { api, businessRegister, folder = 'dist/page', port = 0, devices = [], shell = '', headers } = options;
  const ways = devices.length > 0 ? await readFile('scripts/pageDevices.js', 'utf8') : '';
  const settings = JSON.stringify({ API: api, BUSINESS_REGISTER: businessRegister });
  const environment = `globalThis.tillEnvironment = ${settings};\n${ways}${shell}`;

  async function read(path: string): Promise<string | Buffer> {
    if (path === '/environment.js') return environment;
    const file = join(folder, normalize(decodeURIComponent(path)));
    if (!file.endsWith('.html')) return readFile(file);
    const html = withContentPolicy(await readFile(file, 'utf8'), contentPolicy(api));
    return html.replace('<head>', '<head><script src="/environment.js"></script>');
  }

  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://page');
    if (pathname === '/relay') {
      const failed = (error: Error): RelayResult => ({ success: false, status: 0, error: error.message });
      const answer = relayToDevice(request, devices).catch(failed);
      return void answer.then((result) => response.end(JSON.stringify(result)));
    }
    if (pathname === '/printers') {
      const found = searchPrinters(request).catch(() => []);
      return void found.then((printers) => response.end(JSON.stringify(printers)));
    }
    const path = pathname === '/' ? '/index.html' : pathname;
    const type = PAGE_FILE_TYPES.get(extname(path)) ?? 'application/octet-stream';
    read(path).then(
      (content) => response.writeHead(200, { ...headers, 'Content-Type': type }).end(content),
      () => response.writeHead(404).end(),
    );
  });
  connectDevices(server, devices);
  return {
    address: `http://127.0.0.1:${await listen(server, port)}/`,
    async stop() {
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}
