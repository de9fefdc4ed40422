import { once } from 'node:events';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { afterEach, expect, it } from 'vitest';
import { printToEposPrinter } from './eposPrinter';

const raster = { width: 16, height: 1, dots: Uint8Array.of(0x80, 0x01) };
let server: Server;

afterEach(() => {
  server.closeAllConnections();
  server.close();
});

async function print(answer: (request: IncomingMessage, response: ServerResponse) => unknown, timeout?: number) {
  server = createServer(answer);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return printToEposPrinter({ ip: '127.0.0.1', port: (server.address() as AddressInfo).port }, raster, true, timeout);
}

const says =
  (body: string, status = 200) =>
  (_: IncomingMessage, response: ServerResponse) =>
    response.writeHead(status).end(body);

it('hands over the picture as the printer’s service wants it', async () => {
  let asked = '';
  const isDone = await print(async (request, response) => {
    asked = `${request.method} ${request.url}\n${await text(request)}`;
    response.end('<response success="true" code="" status="251658262"/>');
  });
  expect(isDone).toBe(true);
  expect(asked).toBe(
    'POST /cgi-bin/epos/service.cgi?devid=local_printer&timeout=60000\n' +
      '<?xml version="1.0" encoding="utf-8"?><s:Envelope xmlns:s="http://schemas.xmlsoap.org/soap/envelope/"><s:Body>' +
      '<epos-print xmlns="http://www.epson-pos.com/schemas/2011/03/epos-print">' +
      '<image width="16" height="1">gAE=</image><cut type="feed"/></epos-print></s:Body></s:Envelope>',
  );
});

it.each([
  ['out of paper', says('<response success="false" code="EPTR_REC_EMPTY"/>'), 'ePOS printer error: EPTR_REC_EMPTY'],
  ['without a reason', says('<response success = "false"/>'), 'ePOS printer error: UNKNOWN_ERROR'],
  ['another service', says('Not here', 404), 'ePOS HTTP error 404: Not here'],
])('a refusal is a failure: %s', async (_, answer, failure) => {
  await expect(print(answer)).rejects.toThrow(failure);
});

it('takes a printer that has everything and says nothing to it for one that prints', async () => {
  expect(await print(async (request) => text(request).then(() => request.socket.destroy()))).toBe(true);
});

it('has printed nothing on a printer that hangs up at once', async () => {
  server = createServer().on('connection', (socket) => socket.destroy());
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = { ip: '127.0.0.1', port: (server.address() as AddressInfo).port };
  await expect(printToEposPrinter(address, raster)).rejects.toThrow('Not connected');
});
