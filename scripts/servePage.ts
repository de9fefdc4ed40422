import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import { connect } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { listen } from '../backoffice/listen';
import { contentPolicy, withContentPolicy } from '../desktop/contentPolicy';
import { PAGE_FILE_TYPES } from '../desktop/pageFiles';

const PRINTERS = '/printers/';

export interface PageOptions {
  /** The back office that the till shall ask. */
  api: string;
  /** The folder of the built page. */
  folder?: string;
  port?: number;
  /** Printers on this machine, by their ports, that the page may print on: a browser itself reaches none. */
  printers?: readonly number[];
  /** Sent with every file. */
  headers?: Record<string, string>;
}

export interface ServedPage {
  address: string;
  stop: () => Promise<void>;
}

/** Brings a paper from the page to a printer; another site's page has no business there. */
function print(request: IncomingMessage, response: ServerResponse, printers: readonly number[]): void {
  const port = Number(request.url?.slice(PRINTERS.length));
  const isAllowed = request.headers.origin === `http://${request.headers.host}` && printers.includes(port);
  if (!isAllowed) {
    response.writeHead(403).end();
    return;
  }
  const socket = request.pipe(connect(port, '127.0.0.1'));
  socket.on('error', () => response.writeHead(502).end());
  socket.on('end', () => response.writeHead(204).end());
  socket.resume();
}

/** Serves the built page to browsers on this machine, without the desktop host. */
export async function servePage(options: PageOptions): Promise<ServedPage> {
  const { api, folder = 'dist/page', port = 0, printers = [], headers } = options;
  const shell = printers.length > 0 ? await readFile('scripts/pagePrinters.js', 'utf8') : '';
  const environment = `globalThis.tillEnvironment = ${JSON.stringify({ API: api })};\n${shell}`;

  async function read(path: string): Promise<string | Buffer> {
    if (path === '/environment.js') return environment;
    const file = join(folder, normalize(decodeURIComponent(path)));
    if (!file.endsWith('.html')) return readFile(file);
    const html = withContentPolicy(await readFile(file, 'utf8'), contentPolicy(api));
    return html.replace('<head>', '<head><script src="/environment.js"></script>');
  }

  const server = createServer((request, response) => {
    if (request.method === 'POST' && request.url?.startsWith(PRINTERS)) {
      print(request, response, printers);
      return;
    }
    const { pathname } = new URL(request.url ?? '/', 'http://page');
    const path = pathname === '/' ? '/index.html' : pathname;
    const type = PAGE_FILE_TYPES.get(extname(path)) ?? 'application/octet-stream';
    read(path).then(
      (content) => response.writeHead(200, { ...headers, 'Content-Type': type }).end(content),
      () => response.writeHead(404).end(),
    );
  });
  return {
    address: `http://127.0.0.1:${await listen(server, port)}/`,
    async stop() {
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}
