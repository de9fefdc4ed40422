import { createHash } from 'node:crypto';
import { once } from 'node:events';
import {
  chmodSync,
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  readlinkSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { zipSync } from 'fflate';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { playableAddress } from '../src/core/platform/files';
import { readBody } from './files/webRequest';
import { findBrowser } from './shell/chromium/findBrowser';
import { startRemotePages } from './testing/remotePages';
import type { RunningHost } from './testing/runningHost';
import { buildTestHost, runHost } from './testing/runningHost';
import { findNewerProgram, installVersion } from './updates/versions';

vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });
/** A browser on a busy machine takes its time. */
const soon = <T>(check: () => T): Promise<T> => vi.waitFor(check);

/** The host as its users start it, with a page that does what these tests tell it. The tests build on each other. */
let built: ReturnType<typeof buildTestHost>;
let pages: Awaited<ReturnType<typeof startRemotePages>>;
let userData: string;
let host: RunningHost;

const surroundings = () => ({
  TILL_USER_DATA: userData,
  TILL_API: pages.address,
  TILL_DISPLAYS: '{0,0 1366x768}{1366,0 1024x768}',
});
const start = (...args: string[]): RunningHost => runHost(built.program, surroundings(), args);

/** The browser's process, which leaves its number in its profile as long as it runs. */
function browserProcess(): string | undefined {
  try {
    return readlinkSync(path.join(userData, 'browser', 'SingletonLock'))
      .split('-')
      .at(-1);
  } catch {
    return undefined;
  }
}

/** Ports that the process listens on, as the lines of the system's list. */
function openPorts(pid: string | number | undefined): string[] {
  const handles = readdirSync(`/proc/${pid}/fd`).map((handle) => {
    return /socket:\[(\d+)\]/.exec(readLink(`/proc/${pid}/fd/${handle}`))?.[1];
  });
  const lines = ['tcp', 'tcp6'].flatMap((list) => readFileSync(`/proc/net/${list}`, 'utf8').split('\n'));
  const listening = lines.map((line) => line.trim().split(/\s+/)).filter((fields) => fields[3] === '0A');
  return listening.filter((fields) => handles.includes(fields[9])).map((fields) => fields.join(' '));
}

function readLink(link: string): string {
  try {
    return readlinkSync(link);
  } catch {
    return '';
  }
}

/** Silence, 8,000 bytes for each second. */
function soundOf(seconds: number): Buffer {
  const length = seconds * 8000;
  const head = Buffer.from(`RIFF....WAVEfmt ${' '.repeat(20)}data....`);
  head.writeUInt32LE(length + 36, 4);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(8000, 24);
  head.writeUInt32LE(8000, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.writeUInt32LE(length, 40);
  return Buffer.concat([head, Buffer.alloc(length, 128)]);
}

/** A feed with this host as another version, told by its page's title. */
async function serveUpdate(version: string) {
  const program = path.dirname(path.dirname(built.program));
  const files = ['host/main.mjs', 'host/bridge.js', 'page/page.js', 'page/index.html'].map((file) => {
    return [`lib/net45/${file}`, readFileSync(path.join(program, file))] as const;
  });
  const title = `<title>Till ${version}</title><script src="/page.js"></script>`;
  const bytes = zipSync({ ...Object.fromEntries(files), 'lib/net45/page/index.html': Buffer.from(title) });
  const name = `till-${version}-full.nupkg`;
  const list = `${createHash('sha256').update(bytes).digest('hex')} ${name} ${bytes.length}\n`;
  const server = createServer(({ url }, response) => {
    response.end(url === '/RELEASES' ? list : bytes);
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => void server.close() };
}

beforeAll(async () => {
  built = buildTestHost();
  pages = await startRemotePages();
  userData = mkdtempSync(path.join(tmpdir(), 'till-data-'));
  chmodSync(userData, 0o755);
  host = start('vornex://bill/1');
});

afterAll(async () => {
  host.process.kill();
  await host.ended;
  pages.close();
  built.remove();
  rmSync(userData, { recursive: true, force: true, maxRetries: 5 });
});

it('has the host in place before the page’s first script, and draws a small display smaller', async () => {
  const { platform } = process;
  expect(await pages.main('test.atStart')).toEqual({ platform, appDirectory: userData, downloads: expect.any(String) });
  expect(await pages.main('desktopShim.launchUrl')).toBe('vornex://bill/1');
  expect(await pages.main('test.size')).toMatchObject({ width: Math.round(1366 / 0.75) });
  expect(statSync(userData).mode & 0o777).toBe(0o700);
});

it('serves the till’s own pictures and sounds, and reaches no address that its policy doesn’t name', async () => {
  const picture = path.join(userData, 'a picture.svg');
  writeFileSync(picture, '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="9"/>');
  writeFileSync(path.join(userData, 'sound.wav'), soundOf(200));
  const sound = playableAddress(`app-file://local${userData}/sound.wav`);
  expect(await pages.main('test.lengthOfSound', sound, 190)).toBe(200);
  await expect(pages.main('fetch', 'http://127.0.0.1:9/')).rejects.toThrow('Failed to fetch');
  expect(await pages.main('test.refused')).toEqual(['connect-src http://127.0.0.1:9/']);
});

it('shows the guest a window of the same origin on the other display', async () => {
  const [screen] = await pages.main<{ id: string }[]>('hostApi.secondaryDisplay.getSecondaryScreens');
  expect(screen).toEqual({ id: expect.any(String), width: 1024, height: 768 });
  expect(await pages.main('hostApi.secondaryDisplay.openWindow', screen?.id)).toBe(true);
  expect(await pages.guest('test.size')).toMatchObject({ left: 1366, height: 1024 });
  await pages.main('test.say', 'bill 17');
  await soon(async () => expect(await pages.guest('test.heard')).toEqual(['bill 17']));
  expect(await pages.main('hostApi.secondaryDisplay.closeWindow')).toBe(true);
  pages.forget('guest');
});

it('hands a second start over to the till that runs', async () => {
  await pages.main('test.listenForUrls');
  const second = start('vornex://bill/2');
  expect(await second.ended).toBe(0);
  await soon(async () => expect(await pages.main('test.heard')).toEqual(['vornex://bill/2']));
});

it('listens on no port', () => {
  expect([host.process.pid, browserProcess()].flatMap(openPorts)).toEqual([]);
});

it('takes the browser along when it is killed, and finds what the page kept when it starts again', async () => {
  await pages.main('test.keep', { invoiceNo: 17 });
  host.process.kill('SIGKILL');
  await host.ended;
  await soon(() => expect(browserProcess()).toBeUndefined());
  pages.forget('main');
  host = start();
  expect(await pages.main('test.kept')).toEqual({ invoiceNo: 17 });
});

it('leaves no browser behind when it is killed while the guest’s window opens', async () => {
  host.process.kill();
  await host.ended;
  pages.forget('main');
  // The second start of the browser, which asks for that window, comes too late: nobody is there any more to open it.
  const slowBrowser = path.join(userData, 'slow-browser');
  const browser = process.env.TILL_BROWSER || findBrowser();
  const script = `#!/bin/sh
    case "$*" in *--kiosk*) exec "${browser}" "$@";; esac
    kill -9 $PPID
    while [ -L "${userData}/browser/SingletonLock" ]; do sleep 0.1; done
    "${browser}" "$@"
    touch "${userData}/gone"`;
  writeFileSync(slowBrowser, script, { mode: 0o755 });
  host = runHost(built.program, { ...surroundings(), TILL_BROWSER: slowBrowser });
  const [screen] = await pages.main<{ id: string }[]>('hostApi.secondaryDisplay.getSecondaryScreens');
  pages.main('hostApi.secondaryDisplay.openWindow', screen?.id).catch(() => {});
  await host.ended;
  await soon(() => expect(existsSync(path.join(userData, 'gone'))).toBe(true));
  pages.forget('main');
  host = start();
  expect(await pages.main('test.kept')).toEqual({ invoiceNo: 17 });
});

it('starts again as the version that it has loaded', async () => {
  const feed = await serveUpdate('9.9.9');
  await pages.main('test.listenForUpdates');
  await pages.main('hostApi.autoUpdater.checkForUpdates', feed.address);
  await soon(async () =>
    expect(await pages.main('test.heard')).toEqual([expect.objectContaining({ version: '9.9.9' })]),
  );
  const { ended } = host;
  pages.main('hostApi.autoUpdater.quitAndInstall').catch(() => {});
  expect(await ended).toBe(0);
  pages.forget('main');
  expect(await pages.main('document.title')).toBe('Till 9.9.9');
  expect(await pages.main('test.kept')).toEqual({ invoiceNo: 17 });
  pages.main('test.close').catch(() => {});
  // Gone with the till that nobody here has started; a start before that would be handed over to it.
  await soon(() => expect(existsSync(path.join(userData, 'till.sock'))).toBe(false));
  feed.close();
  pages.forget('main');
  rmSync(path.join(userData, 'versions'), { recursive: true });
  host = start();
});

it('ends with its main window', async () => {
  pages.main('test.close').catch(() => {});
  expect(await host.ended).toBe(0);
  await soon(() => expect(browserProcess()).toBeUndefined());
});

it('says in a window why it does not start, reports it, and ends', async () => {
  const reports: string[] = [];
  const service = createServer(async (request, response) => {
    reports.push((await readBody(request)).toString('utf8'));
    response.end('{}');
  }).listen(0, '127.0.0.1');
  await once(service, 'listening');
  const { port } = service.address() as AddressInfo;
  const tools = mkdtempSync(path.join(tmpdir(), 'till-tools-'));
  writeFileSync(path.join(tools, 'zenity'), `#!/bin/sh\necho "$@" > ${tools}/shown\n`, { mode: 0o755 });
  const broken = runHost(built.program, {
    PATH: `${tools}:${process.env.PATH}`,
    TILL_USER_DATA: userData,
    TILL_BROWSER: '/nowhere/browser',
    TILL_CRASH_REPORTS: `http://0123456789abcdef0123456789abcdef@127.0.0.1:${port}/1`,
  });
  expect(await broken.ended).toBe(1);
  expect(broken.output()).toContain('spawn /nowhere/browser ENOENT');
  expect(reports.join()).toContain('spawn /nowhere/browser ENOENT');
  expect(readFileSync(path.join(tools, 'shown'), 'utf8')).toContain('spawn /nowhere/browser ENOENT');
  rmSync(tools, { recursive: true });
  service.close();
});

it('runs itself where an update can’t be loaded, and tries that no more', async () => {
  await installVersion(userData, '9.9.9', new Map([['host/main.mjs', Buffer.from('import "node:missing";')]]));
  const environment = { PATH: '', TILL_USER_DATA: userData, TILL_BROWSER: '/nowhere/browser' };
  const old = runHost(built.program, environment);
  expect(await old.ended).toBe(1);
  expect(old.output()).toContain('spawn /nowhere/browser ENOENT');
  expect(await findNewerProgram(userData, '0.0.0')).toBeNull();
});

it('steps aside for the installer', async () => {
  expect(await start('--squirrel-updated', '2.1.0').ended).toBe(0);
  expect(browserProcess()).toBeUndefined();
});
