import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import type { BackOffice } from './backOffice';
import { createBackOffice } from './backOffice';
import type { ApiAnswer } from './call';
import { fillDemo } from './demo/demo';
import type { Disturbances } from './disturbances';
import { createDisturbances } from './disturbances';
import { tablesIn } from './folder';
import { tillOf } from './routes/access';
import { createHubServer } from './signalr';
import { Tables } from './tables';

const BASE = '/posapiv4/';

export interface ServerOptions {
  /** Keeps its data there; in memory without one. */
  folder?: string;
  port?: number;
  now?: () => number;
  /** Fills what the tables lack; the demo restaurant, unless told otherwise. */
  fill?: (tables: Tables) => void;
}

export interface HandledRequest {
  /** Method and path: "POST Invoices/AddInvoice". */
  request: string;
  /** 0 when no answer was given. */
  status: number;
}

export interface RunningBackOffice extends BackOffice {
  /** What a till is given as the back office's address. */
  address: string;
  disturbances: Disturbances;
  hub: {
    connections: () => number;
    cut: () => void;
    /** While it is off, nobody can connect. */
    turn: (on: boolean) => void;
  };
  /** Every request so far, in the order of the answers. */
  requests: HandledRequest[];
  stop: () => Promise<void>;
}

/** The back office over HTTP and web sockets, on this machine alone. */
export async function startBackOffice(options: ServerOptions = {}): Promise<RunningBackOffice> {
  const { folder, port = 0, now = Date.now, fill = (tables) => fillDemo(tables) } = options;
  const tables = folder ? tablesIn(folder) : new Tables();
  fill(tables);
  // Nobody is connected to a back office that has just started.
  for (const { cashpointId } of tables.all('shownBills')) tables.remove('shownBills', cashpointId);

  const disturbances = createDisturbances();
  const requests: HandledRequest[] = [];
  let isHubOn = true;
  const office = createBackOffice({ tables, now, onMessage: (message) => hub.deliver(message) });
  const hub = createHubServer({
    cashpointOf: (token) => tillOf(tables, token, now())?.cashpointId || undefined,
    invoke: office.invoke,
    disconnected: office.disconnected,
  });

  function answerTo(method: string, url: string, request: IncomingMessage, body: unknown): ApiAnswer {
    const headers = request.headers as Record<string, string | undefined>;
    if (!url.startsWith('socket/negotiate')) return office.handle({ method, url, headers, body });
    if (!isHubOn) return { status: 503 };
    const token = headers.authorization?.replace(/^Bearer /, '');
    return tillOf(tables, token, now())?.cashpointId ? { status: 200, body: hub.negotiate() } : { status: 401 };
  }

  async function serve(request: IncomingMessage, response: ServerResponse): Promise<void> {
    allowOrigin(request, response);
    const method = request.method ?? 'GET';
    if (method === 'OPTIONS') return void response.writeHead(204).end();
    if (!request.url?.startsWith(BASE)) return void response.writeHead(404).end();
    const url = request.url.slice(BASE.length);
    const body = await readBody(request);
    const handled = { request: `${method} ${url.split('?')[0]}`, status: 0 };
    const disturbance = disturbances.take(handled.request);
    if (disturbance?.kind === 'slow') await sleep(disturbance.milliseconds);
    const isRefused = disturbance?.kind === 'refuse';
    const isLost = disturbance?.kind === 'cutBefore' || disturbance?.kind === 'silent';
    const answer = isRefused
      ? { status: disturbance.status }
      : isLost
        ? undefined
        : answerTo(method, url, request, body);
    requests.push(handled);
    if (disturbance?.kind === 'silent') return;
    if (!answer || disturbance?.kind === 'cutAfter') return void request.socket.destroy();
    handled.status = answer.status;
    write(response, answer);
  }

  const server = createServer((request, response) => {
    serve(request, response).catch((error: unknown) => {
      console.error(`The back office failed on ${request.method} ${request.url}`, error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    });
  });
  server.on('upgrade', (request, socket, head) => {
    if (isHubOn && request.url?.startsWith(`${BASE}socket`)) hub.upgrade(request, socket, head);
    else socket.destroy();
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });

  return {
    ...office,
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}${BASE}`,
    disturbances,
    requests,
    hub: {
      connections: hub.connections,
      cut: hub.cut,
      turn(on) {
        isHubOn = on;
        if (!on) hub.cut();
      },
    },
    async stop() {
      hub.stop();
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}

/** The tills' pages come from other origins, and a browser asks before it lets them talk to this machine. */
function allowOrigin(request: IncomingMessage, response: ServerResponse): void {
  const { origin } = request.headers;
  if (!origin) return;
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Access-Control-Allow-Credentials', 'true');
  response.setHeader('Vary', 'Origin');
  if (request.method !== 'OPTIONS') return;
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE');
  response.setHeader('Access-Control-Allow-Headers', request.headers['access-control-request-headers'] ?? '');
  response.setHeader('Access-Control-Allow-Private-Network', 'true');
  response.setHeader('Access-Control-Max-Age', '600');
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const bytes = Buffer.concat(chunks);
  const isJson = request.headers['content-type']?.includes('application/json');
  if (!isJson || bytes.length === 0) return bytes;
  try {
    return JSON.parse(bytes.toString());
  } catch {
    return undefined;
  }
}

function write(response: ServerResponse, { status, body, contentType }: ApiAnswer): void {
  response.writeHead(status, { 'Content-Type': contentType ?? 'application/json; charset=utf-8' });
  response.end(contentType || body === undefined ? body : JSON.stringify(body));
}
