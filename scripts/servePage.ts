import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { listen } from '../backoffice/listen';
import { contentPolicy, withContentPolicy } from '../desktop/contentPolicy';

const CONTENT_TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
};

export interface PageOptions {
  /** The back office that the till shall ask. */
  api: string;
  /** The folder of the built page. */
  folder?: string;
  port?: number;
}

export interface ServedPage {
  address: string;
  stop: () => Promise<void>;
}

/** Serves the built page to browsers on this machine, without the desktop host. */
export async function servePage({ api, folder = 'dist/page', port = 0 }: PageOptions): Promise<ServedPage> {
  const environment = `globalThis.tillEnvironment = ${JSON.stringify({ API: api })};`;

  async function read(path: string): Promise<string | Buffer> {
    if (path === '/environment.js') return environment;
    const file = join(folder, normalize(decodeURIComponent(path)));
    if (!file.endsWith('.html')) return readFile(file);
    const html = withContentPolicy(await readFile(file, 'utf8'), contentPolicy(api));
    return html.replace('<head>', '<head><script src="/environment.js"></script>');
  }

  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://page');
    const path = pathname === '/' ? '/index.html' : pathname;
    const type = CONTENT_TYPES[extname(path)] ?? 'application/octet-stream';
    read(path).then(
      (content) => response.writeHead(200, { 'Content-Type': type }).end(content),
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
