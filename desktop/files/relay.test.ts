import { once } from 'node:events';
import https from 'node:https';
import type { AddressInfo } from 'node:net';
import { expect, it, vi } from 'vitest';
import type { RelayRequest } from '../bridge/records';
import { RequestTable } from '../bridge/requestTable';
import { answerFileRequests } from './fileChannels';
import { readBody } from './webRequest';

/** A terminal signs for itself. This one exists in this test alone. */
const key = `-----BEGIN PRIVATE KEY-----
MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgyRr5nBg7tDDtMpTm
OwR0s25Jeq0o4F+OsKLkauBpAlKhRANCAATE8pjGT6XMNt2hUCSw6KColIkLgpKi
C/0TpOxALD4Ntj2mFyS0P0wR323EssSSdGh7oZLgQvmv9h/UyBCkERsY
-----END PRIVATE KEY-----`;
const cert = `-----BEGIN CERTIFICATE-----
MIIBfDCCASOgAwIBAgIUV0Fa0RICwScJoLe6VAd1DunM0p4wCgYIKoZIzj0EAwIw
EzERMA8GA1UEAwwIdGVybWluYWwwIBcNMjYxMjMxMTE1MDAxWhgPMjEyNjEyMDcx
MTUwMDFaMBMxETAPBgNVBAMMCHRlcm1pbmFsMFkwEwYHKoZIzj0CAQYIKoZIzj0D
AQcDQgAExPKYxk+lzDbdoVAksOigqJSJC4KSogv9E6TsQCw+DbY9phcktD9MEd9t
xLLEknRoe6GS4EL5r/Yf1MgQpBEbGKNTMFEwHQYDVR0OBBYEFG+M0US0RpFzVPzN
47NoXK4u2LdWMB8GA1UdIwQYMBaAFG+M0US0RpFzVPzN47NoXK4u2LdWMA8GA1Ud
EwEB/wQFMAMBAf8wCgYIKoZIzj0EAwIDRwAwRAIgYyWdu7cUnhZiQooQ1RvIgbF4
TQIoBCd1+wWk5XoSXZsCIDm6MQkMnv5A86VN8GripzN7/KgnBiObI4ktuwHlcZ84
-----END CERTIFICATE-----`;

it('talks to a payment terminal, and takes its refusals for answers', async () => {
  const heard = vi.fn();
  const terminal = https.createServer({ key, cert }, async (request, response) => {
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
