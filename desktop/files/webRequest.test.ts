import { once } from 'node:events';
import type { Server } from 'node:http';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { readBody, webRequest } from './webRequest';

function* endless() {
  for (;;) yield Buffer.alloc(64 * 1024);
}

let server: Server;
let address: string;

beforeAll(async () => {
  server = http.createServer(({ url }, response) => {
    if (url === '/endless') Readable.from(endless()).pipe(response);
    if (url !== '/half') return;
    response.writeHead(200, { 'Content-Length': '100' });
    response.write('half');
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const CASE_TIME = 3000;

it.each([
  ['can’t be reached', () => ({ url: 'http://terminal.test', lookup: () => {} })],
  ['takes the request and says nothing', () => ({ url: address })],
  ['stops in the middle of its answer', () => ({ url: `${address}/half` })],
])(
  'gives up in time on a device that %s',
  async (_name, target) => {
    const { url, ...options } = target();
    const answer = webRequest(new URL(url), { ...options, silence: 100 }).then(readBody);
    await expect(answer).rejects.toThrow('Request timed out');
  },
  CASE_TIME,
);

it(
  'hangs up on a device that never stops talking',
  async () => {
    const answer = webRequest(new URL(`${address}/endless`), { silence: 1000 }).then(readBody);
    await expect(answer).rejects.toThrow('too long');
  },
  CASE_TIME,
);
