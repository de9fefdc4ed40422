import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';
import type { ApiAnswer, ApiRequest } from './call';
import type { Disturbance, Disturbances } from './disturbances';

/** Where the web API and the hub begin, as everywhere. */
export const BASE = '/posapiv4/';

export interface HandledRequest {
  /** Method and path: "POST Invoices/AddInvoice". */
  request: string;
  /** 0 when no answer was given. */
  status: number;
}

/** The pages of other origins that may read its answers, and those to requests with credentials only if it names them. */
export type Readers = 'whoever asks' | 'everybody' | 'nobody';

interface ApiOptions {
  readers: Readers;
  handle: (request: ApiRequest) => ApiAnswer;
  disturbances: Disturbances;
  onHandled: (request: HandledRequest) => void;
}

export function createApiServer(options: ApiOptions): Server {
  // A till that was busy drawing for seconds would send its next request into a line that was just hung up.
  return createServer({ keepAliveTimeout: 0 }, (request, response) => {
    serve(options, request, response).catch((error: unknown) => {
      // A browser that was closed in mid-request hears nothing more.
      if (request.socket.destroyed) return;
      console.error(`The back office failed on ${request.method} ${request.url}`, error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    });
  });
}

async function serve(options: ApiOptions, request: IncomingMessage, response: ServerResponse): Promise<void> {
  allowOrigin(request, response, options.readers);
  const { method = 'GET', url = '', headers } = request;
  if (method === 'OPTIONS') return void response.writeHead(options.readers === 'nobody' ? 405 : 204).end();
  if (!url.startsWith(BASE)) return void response.writeHead(404).end();
  const asked = { method, url: url.slice(BASE.length), headers: headers as ApiRequest['headers'] };
  const body = await readBody(request);
  const name = `${method} ${asked.url.split('?')[0]}`;
  const disturbance = options.disturbances.take(name);
  if (disturbance?.kind === 'stranger') {
    return void response.writeHead(disturbance.status, { 'Content-Type': 'text/html' }).end(disturbance.body);
  }
  if (disturbance?.kind === 'slow') await sleep(disturbance.milliseconds);
  const given = disturbed(disturbance, () => options.handle({ ...asked, body }));
  const answer = given?.later ? await given.later : given;
  options.onHandled({ request: name, status: answer?.status ?? 0 });
  if (disturbance?.kind === 'late') await sleep(disturbance.milliseconds);
  if (answer) write(response, answer);
  else if (disturbance?.kind !== 'silent') request.socket.destroy();
}

/** The answer as the till gets it, if it gets one. */
function disturbed(disturbance: Disturbance | undefined, handle: () => ApiAnswer): ApiAnswer | undefined {
  if (disturbance?.kind === 'refuse') return { status: disturbance.status };
  if (disturbance?.kind === 'cutBefore' || disturbance?.kind === 'silent') return undefined;
  const answer = handle();
  return disturbance?.kind === 'cutAfter' ? undefined : answer;
}

/** The tills' pages come from other origins, and a browser asks before it lets them talk to this machine. */
function allowOrigin(request: IncomingMessage, response: ServerResponse, readers: Readers): void {
  const { origin } = request.headers;
  if (!origin || readers === 'nobody') return;
  response.setHeader('Access-Control-Allow-Origin', readers === 'everybody' ? '*' : origin);
  if (readers === 'whoever asks') response.setHeader('Access-Control-Allow-Credentials', 'true');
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
