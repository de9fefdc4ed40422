import { once } from 'node:events';
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import type { RequestListener, Server } from 'node:http';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import { homedir, tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import type { FileEntry } from '../bridge/records';
import type { Arguments, Channel, Reply } from '../bridge/requests';
import { RequestTable } from '../bridge/requestTable';
import { answerAppFile } from './appFile';
import { answerFileRequests } from './fileChannels';
import { isLocalNetwork } from './localNetwork';

const table = new RequestTable();
let root: string;
let userData: string;
let server: Server | undefined;

const ask = <C extends Channel>(channel: C, ...args: Arguments<C>): Promise<Reply<C>> =>
  table.answer(channel, args, { send: () => {} }) as Promise<Reply<C>>;

async function serve(listener: RequestListener): Promise<string> {
  server = http.createServer(listener).listen(0, '127.0.0.1');
  await once(server, 'listening');
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  root = await mkdtemp(path.join(tmpdir(), 'till-files-'));
  userData = path.join(root, 'data');
  await mkdir(userData);
  await writeFile(path.join(userData, 'ten.MP4'), '0123456789');
  await writeFile(path.join(root, 'data-of-others.txt'), 'secret');
  answerFileRequests(table, { userData, downloads: path.join(root, 'downloads') });
});

afterEach(() => {
  server?.closeAllConnections();
  server?.close();
});
afterAll(() => rm(root, { recursive: true }));

it.each([
  ['bytes=0-', 206, '0123456789', 'bytes 0-9/10'],
  ['bytes=5-', 206, '56789', 'bytes 5-9/10'],
  ['bytes=5-20', 206, '56789', 'bytes 5-9/10'],
  ['bytes=2-3, 7-8', 206, '23', 'bytes 2-3/10'],
  ['bytes=10-', 404, 'Not found', undefined],
  ['bytes=7-5', 404, 'Not found', undefined],
  ['bytes=-3', 200, '0123456789', undefined],
  [undefined, 200, '0123456789', undefined],
])('answers the range %s of a film of ten bytes with %i', async (range, status, body, contentRange) => {
  const request = {
    url: `app-file://local${userData}/ten.MP4`,
    headers: range ? { range } : ({} as Record<string, string>),
  };
  const answer = await answerAppFile(userData, request);
  expect([answer.status, answer.body.toString()]).toEqual([status, body]);
  expect(answer.headers['Content-Range']).toBe(contentRange);
  if (status < 300) expect(answer.headers['Content-Type']).toBe('video/mp4');
});

it.each([
  ['app-file://elsewhere/%DATA%/ten.MP4', 403],
  ['app-file://local/%DATA%/..%2Fdata-of-others.txt', 403],
  ['app-file://local/%DATA%-of-others.txt', 403],
  ['app-file://local/%DATA%/missing.png', 404],
  ['app-file://local/%DATA%/', 404],
  ['app-file://local/%DATA%/%E0%A4%A', 404],
])('refuses %s with %i', async (url, status) => {
  const answer = await answerAppFile(userData, { url: url.replace('/%DATA%', userData), headers: {} });
  expect([answer.status, answer.body]).toEqual([status, status === 403 ? 'Forbidden' : 'Not found']);
});

it('knows the folder by its Windows name, in any case', async () => {
  const of = async (url: string) =>
    (await answerAppFile('C:\\Till\\Data', { url, headers: {} }, { path: path.win32 })).status;
  expect(await of('app-file://local/c%3A/till/data/ads/missing.png')).toBe(404);
  expect(await of('app-file://local/C%3A/Till/Data/..%5C..%5CWindows/win.ini')).toBe(403);
  expect(await of('app-file://local/D%3A/Till/Data/a.png')).toBe(403);
});

it('writes, reads, lists, moves and deletes in the till’s folders', async () => {
  const folder = path.join(userData, 'logs');
  const file = (name: string): string => path.join(folder, name);
  await ask('filesystem:mkdir', folder);
  await ask('filesystem:mkdir', folder);
  await ask('filesystem:writeFile', file('bytes'), 'AP/+', 'base64');
  expect(await readFile(file('bytes'))).toEqual(Buffer.from([0, 255, 254]));
  expect(await ask('filesystem:readFile', file('bytes'), 'base64')).toBe('AP/+');
  const lines = Array.from({ length: 50 }, (_, index) => `õ ${index}\n`);
  await Promise.all(lines.map((line) => ask('filesystem:appendFile', file('log'), line)));
  expect(await ask('filesystem:readFile', file('log'))).toBe(lines.join(''));
  await ask('filesystem:moveFile', file('log'), file('old'));
  const entries: FileEntry[] = await ask('filesystem:readDir', folder);
  expect(entries.map(({ name, isFile, size }) => [name, isFile, size])).toEqual([
    ['bytes', true, 3],
    ['old', true, 290],
  ]);
  await ask('filesystem:unlink', file('old'));
  expect(await ask('filesystem:exists', file('old'))).toBe(false);
  await expect(ask('filesystem:stat', file('old'))).rejects.toThrow(/^Failed to stat file: ENOENT/);
});

it('refuses whatever lies outside of its two folders', async () => {
  const outside = path.join(root, 'data-of-others.txt');
  await expect(ask('filesystem:readFile', outside)).rejects.toThrow('Failed to read file: Forbidden');
  await expect(ask('filesystem:readFile', `${userData}/../data-of-others.txt`)).rejects.toThrow('Forbidden');
  await expect(ask('filesystem:writeFile', '~/x', '')).rejects.toThrow('Failed to write file: Forbidden');
  await expect(ask('filesystem:moveFile', `${userData}/ten.MP4`, outside)).rejects.toThrow(
    'Failed to move file: Forbidden',
  );
  await expect(ask('filesystem:downloadFile', { fromUrl: 'https://x.test', toFile: outside })).rejects.toThrow(
    'Forbidden',
  );
  expect(await ask('filesystem:exists', outside)).toBe(false);
  expect(await readFile(outside, 'utf8')).toBe('secret');
});

it('lets no page touch the program that runs at the next start, nor the browser’s own data', async () => {
  const program = path.join(userData, 'versions', '99.0.0', 'host', 'main.mjs');
  for (const file of [program, program.replace('versions', 'Versions.'), path.join(userData, 'browser', 'x')]) {
    await expect(ask('filesystem:writeFile', file, '')).rejects.toThrow('Forbidden');
    await expect(ask('filesystem:moveFile', `${userData}/ten.MP4`, file)).rejects.toThrow('Forbidden');
  }
  await expect(ask('filesystem:moveFile', userData, path.join(root, 'downloads', 'data'))).rejects.toThrow('Forbidden');
  await ask('filesystem:writeFile', path.join(userData, 'browser-report.txt'), '');
});

it('finds "~" in the home folder', async () => {
  const home = new RequestTable();
  answerFileRequests(home, { userData: homedir(), downloads: root });
  expect(await home.answer('filesystem:exists', ['~'], { send: () => {} })).toBe(true);
  expect(await home.answer('filesystem:stat', ['~'], { send: () => {} })).toMatchObject({ path: homedir() });
});

it('follows five redirects, takes the login no further than its own address, and creates the folder', async () => {
  const seen: [string | undefined, string | undefined][] = [];
  const other = await serve((request, response) => {
    seen.push([request.url, request.headers.authorization]);
    response.end('film');
  });
  const last = server;
  const office = await serve((request, response) => {
    seen.push([request.url, request.headers.authorization]);
    const step = Number(request.url?.slice(1));
    response.writeHead(step ? 302 : 301, { Location: step < 4 ? `${step + 1}` : `${other}/film` }).end();
  });
  const toFile = path.join(userData, 'assets', 'ads', 'film');
  const headers = { Authorization: 'Bearer token' };
  expect(await ask('filesystem:downloadFile', { fromUrl: `${office}/0`, toFile, headers })).toEqual({
    statusCode: 200,
  });
  expect(seen).toEqual([...['/0', '/1', '/2', '/3', '/4'].map((url) => [url, 'Bearer token']), ['/film', undefined]]);
  expect(await readFile(toFile, 'utf8')).toBe('film');
  last?.close();
});

it.each([
  ['endless redirects', 'Download failed with status 302'],
  ['a missing file', 'Download failed with status 404'],
  ['a broken connection', 'Download failed: aborted'],
  ['plain http to the outside', 'Download request failed: plain http'],
])('says why a download failed: %s', async (name, text) => {
  const address = await serve((request, response) => {
    if (name === 'a missing file') response.writeHead(404).end('no');
    else if (name === 'endless redirects') response.writeHead(302, { Location: '/' }).end();
    else if (name === 'a broken connection') {
      response.writeHead(200, { 'Content-Length': '100' });
      response.write('half', () => request.destroy());
    } else response.writeHead(302, { Location: 'http://example.com/' }).end();
  });
  const toFile = path.join(userData, 'broken', 'file');
  await expect(ask('filesystem:downloadFile', { fromUrl: address, toFile })).rejects.toThrow(text);
  expect(await readdir(path.dirname(toFile))).toEqual([]);
});

it('uploads files as one form that their names can’t break', async () => {
  let got = { type: '', body: '' };
  const toUrl = await serve(async (request, response) => {
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part);
    got = { type: request.headers['content-type'] ?? '', body: Buffer.concat(parts).toString() };
    response.writeHead(422).end('no room');
  });
  const filepath = path.join(userData, 'ten.MP4');
  const files = [{ name: 'file', filename: 'a"b\r\nX: y', filepath }];
  expect(await ask('filesystem:uploadFiles', { toUrl, files })).toMatchObject({ statusCode: 422, body: 'no room' });
  const boundary = /^multipart\/form-data; boundary=(----FormBoundary\d+)$/.exec(got.type)?.[1];
  expect(got.body.split('\r\n')).toEqual([
    `--${boundary}`,
    'Content-Disposition: form-data; name="file"; filename="a\\"bX: y"',
    'Content-Type: application/octet-stream',
    '',
    '0123456789',
    `--${boundary}--`,
    '',
  ]);
  const missing = [{ name: 'file', filename: 'x', filepath: path.join(root, 'data-of-others.txt') }];
  await expect(ask('filesystem:uploadFiles', { toUrl, files: missing })).rejects.toThrow(
    'Upload preparation failed: Forbidden',
  );
});

it.each([
  ['https://192.168.1.20:8080/', true],
  ['https://10.1.2.3/', true],
  ['https://[fe80::1]/', true],
  ['http://127.0.0.1:4000/', true],
  ['https://172.32.0.1/', false],
  ['https://8.8.8.8/', false],
  ['https://192.168.1.20.example.com/', false],
  ['https://10.example.com/', false],
])('counts %s as the local network: %s', (url, isLocal) => {
  expect(isLocalNetwork(new URL(url))).toBe(isLocal);
});
