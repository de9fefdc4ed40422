/*
 * Checks the address, body and headers that requestOf builds, without sending anything.
 */
import { expect, it } from 'vitest';
import { requestOf } from './request';
import type { ApiCall } from './types';

const api = 'https://office.example/posapiv4/';

// The exact url in the POST case proves that getParams is dropped when there is a body; the Log
// case proves that absent data becomes an empty object.
it.each<[string, Partial<ApiCall>, object]>([
  ['Products', { version: 'v2', getParams: '?maxRowVer=0' }, { method: 'get', url: `${api}v2/Products?maxRowVer=0` }],
  ['Invoices', { method: 'POST', getParams: '?a=1', data: { a: 1 } }, { url: `${api}Invoices`, data: { a: 1 } }],
  ['Shift/7', { method: 'delete', data: { reason: 'x' } }, { url: `${api}Shift/7`, data: { reason: 'x' } }],
  ['Log', { method: 'put', options: { timeout: 9 } }, { url: `${api}Log`, data: {}, timeout: 9 }],
])('asks for %s as the back office expects it', (url, call, expected) => {
  expect(requestOf({ url, api, ...call }, 'T1')).toMatchObject({
    ...expected,
    headers: { Authorization: 'Bearer T1' },
  });
});
