import { once } from 'node:events';
import https from 'node:https';
import type { AddressInfo } from 'node:net';
import { expect, it, vi } from 'vitest';
import { ownCertificate } from '../../backoffice/ownCertificate';
import type { RelayRequest } from '../bridge/records';
import { RequestTable } from '../bridge/requestTable';
import { answerFileRequests } from './fileChannels';
import { readBody } from './webRequest';

it('talks to a payment terminal, and takes its refusals for answers', async () => {
  const heard = vi.fn();
  const terminal = https.createServer(ownCertificate, async (request, response) => {
    heard(request.method, request.url, request.headers['content-length'], (await readBody(request)).toString());
    if (request.url === '/sale') response.end('{"sum":"5 €"}');
    else if (request.url === '/broken') request.socket.destroy();
    else response.writeHead(404).end();
  });
  await once(terminal.listen(0, '127.0.0.1'), 'listening');
  const { port } = terminal.address() as AddressInfo;
  const table = new RequestTable();
  answerFileRequests(table, { userData: '/data', downloads: '/downloads' });
  const ask = (path: string, request: Partial<RelayRequest> = {}) =>
    table.answer('nodeFetch:fetch', [{ method: 'GET', url: `https://127.0.0.1:${port}${path}`, ...request }], {
      send: () => {},
    });

  expect(await ask('/sale', { method: 'POST', body: '5 €' })).toEqual({
    success: true,
    status: 200,
    data: '{"sum":"5 €"}',
  });
  expect(heard).toHaveBeenCalledExactlyOnceWith('POST', '/sale', '5', '5 €');
  expect(await ask('/nothing')).toEqual({ success: true, status: 404, data: 'Not Found' });
  expect(await ask('/broken')).toEqual({ success: false, status: 0, error: expect.stringContaining('socket') });
  terminal.closeAllConnections();
  terminal.close();
});
