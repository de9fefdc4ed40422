import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { PNG } from 'pngjs';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { DisplayChange, Shell, WindowService } from '../shell';
import type { BrowserProcess } from './browserProcess';
import { startBrowser } from './browserProcess';
import { createChromiumShell } from './chromiumShell';
import type { ChromiumWindow } from './chromiumWindow';
import { prepareProfile } from './preferences';

vi.setConfig({ testTimeout: 30_000 });
/** A browser on a busy machine takes its time. */
const soon = <T>(check: () => T): Promise<T> => vi.waitFor(check);

const ORIGIN = 'https://till.vornex.test';
const ADDRESS = `${ORIGIN}/`;
const bounds = { left: 0, top: 0, width: 1920, height: 1080 };

/** It lets everybody read what it says, which a browser doesn't take for those who ask with credentials. */
const backOffice = http.createServer((_request, response) => {
  response.writeHead(200, { 'Access-Control-Allow-Origin': '*' }).end('Welcome');
});

let profile: string;
let browser: BrowserProcess;
let shell: Shell;
let window: ChromiumWindow;
const received = vi.fn();

const service: WindowService = {
  pageOrigin: ORIGIN,
  bridgeScript: `if (location.origin === '${ORIGIN}') sendToHost('loaded ' + location.pathname)`,
  answer: async ({ url }) => ({
    status: url === ADDRESS ? 200 : 404,
    headers: { 'Content-Type': 'text/html' },
    body: '<title>Till</title><input>',
  }),
  receive: (_window, text) => received(text),
};

beforeAll(async () => {
  await once(backOffice.listen(0, '127.0.0.1'), 'listening');
  service.backOffice = `http://127.0.0.1:${(backOffice.address() as AddressInfo).port}/`;
  profile = await mkdtemp(path.join(tmpdir(), 'till-shell-'));
  await prepareProfile(profile);
  const executable = process.env.TILL_BROWSER;
  const options = { executable, profile, displays: '{0,0 1920x1080}{1920,0 1024x768}', zoomFor: () => 1 };
  browser = startBrowser(options);
  shell = await createChromiumShell(browser, options, service);
  window = (await shell.openMainWindow({ bounds })) as ChromiumWindow;
  await window.load(ADDRESS);
});

afterAll(async () => {
  await shell.quit();
  await browser.ended;
  backOffice.close();
  await rm(profile, { recursive: true, maxRetries: 5 });
});

it('tells each display that comes, changes or goes', async () => {
  const changes: DisplayChange[] = [];
  const stop = shell.onDisplayChange((change) => changes.push(change));
  const third = { left: 2944, top: 0, width: 800, height: 600 };
  const { screenInfo } = await window.session.send('Emulation.addScreen', third);
  await soon(() => expect(changes).toEqual(['added']));
  expect((await shell.displays()).map(({ id, primary, bounds: { width } }) => [id, primary, width])).toEqual([
    [expect.any(String), true, 1920],
    [expect.any(String), false, 1024],
    [screenInfo.id, false, 800],
  ]);
  await window.session.send('Emulation.removeScreen', { screenId: screenInfo.id });
  await soon(() => expect(changes).toEqual(['added', 'removed']));
  stop();
});

it('keeps strangers out of its windows', async () => {
  await window.evaluate(`location.assign('https://example.com/')`);
  await window.evaluate(`open('https://example.com/')`);
  await soon(async () => {
    const { targetInfos } = await window.session.send('Target.getTargets');
    expect(targetInfos.filter(({ type }) => type === 'page').map(({ url }) => url)).toEqual([ADDRESS]);
  });
  expect(await window.evaluate('document.title')).toBe('Till');
  await expect(window.load(`${ADDRESS}missing`)).rejects.toMatchObject({ code: 'ERR_FAILED' });
  await window.load(ADDRESS);
});

it('lets its page read whatever the back office says, and nobody else', async () => {
  const read = (credentials: string) =>
    `fetch('${service.backOffice}', { credentials: '${credentials}' }).then((answer) => answer.text(), () => 'Nothing')`;
  expect(await window.evaluate(read('include'))).toBe('Welcome');
  const frame = `<script>${read('omit')}.then((text) => parent.postMessage(text, '*'))</script>`;
  const told = await window.evaluate(`new Promise((resolve) => {
    addEventListener('message', ({ data }) => resolve(data), { once: true });
    const frame = Object.assign(document.createElement('iframe'), { src: 'data:text/html,' + encodeURIComponent(${JSON.stringify(frame)}) });
    document.body.append(frame);
  })`);
  expect(told).toBe('Nothing');
});

it('holds the keys by which a browser leaves the page, and no others', async () => {
  // The browser drops keys that are pressed before a page has been drawn.
  await window.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))');
  await window.evaluate(`globalThis.held = [];
    addEventListener('keydown', (event) => held.push(event.defaultPrevented))`);
  const [alt, ctrl, shift] = [1, 2, 8];
  const press = (key: string, modifiers = 0) =>
    window.session.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key, modifiers });
  // The browser takes a key before the page has heard of it.
  const areHeld = (held: boolean[]) => soon(async () => expect(await window.evaluate('held')).toEqual(held));
  for (const key of 'jnptw+') await press(key, ctrl);
  for (const key of ['F5', 'F11', 'F12']) await press(key);
  await press('ArrowLeft', alt);
  await press('I', ctrl + shift);
  await areHeld(Array(11).fill(true));
  await window.evaluate('held.splice(0)');
  for (const key of 'acvxz') await press(key, ctrl);
  for (const key of ['j', 'Enter', 'Escape', 'F2', 'ArrowLeft']) await press(key);
  await press('@', ctrl + alt);
  await areHeld(Array(11).fill(false));
});

it('works on at full speed, and counts as visible, while it is minimised', async () => {
  await window.minimise();
  expect(await window.isMinimised()).toBe(true);
  expect(await window.evaluate('document.visibilityState')).toBe('visible');
  expect(await window.evaluate('new Promise((resolve) => requestAnimationFrame(() => resolve(true)))')).toBe(true);
  await window.restore();
  const { bounds: restored } = await window.session.send('Browser.getWindowForTarget');
  expect(restored.windowState).toBe('maximized');
});

it('says when a notification was pressed, and shows errors in front of the page', async () => {
  await window.evaluate(`globalThis.Notification = class extends EventTarget {
    constructor(title, options) { super(); Object.assign(this, options, { title }); globalThis.shown = this; }
    close() {}
  }`);
  const clicked = vi.fn();
  shell.notify({ title: 'Order "5"', body: '</script>', silent: true }, clicked);
  await soon(async () => expect(await window.evaluate('shown.title + shown.body')).toBe('Order "5"</script>'));
  await window.evaluate(`shown.dispatchEvent(new Event('click'))`);
  await soon(() => expect(clicked).toHaveBeenCalledOnce());
  shell.showErrorBox('Secondary Display Error', 'Error code: 5');
  await soon(async () => {
    expect(await window.evaluate(`document.querySelector('dialog:modal').textContent`)).toContain('Error code: 5');
  });
  await window.evaluate(`document.querySelector('dialog button').click()`);
  await soon(async () => expect(await window.evaluate(`document.querySelector('dialog')`)).toBeNull());
});

it('brings pictures of any kind to the size that is asked for', async () => {
  const halves = new PNG({ width: 40, height: 20 });
  for (let at = 0; at < halves.data.length; at += 4)
    halves.data.fill(at % 160 < 80 ? 0 : 255, at, at + 4).fill(255, at + 3, at + 4);
  const scaled = PNG.sync.read(Buffer.from((await shell.scalePicture(PNG.sync.write(halves), 8, 3)) ?? []));
  expect([scaled.width, scaled.height]).toEqual([8, 3]);
  expect([...scaled.data.subarray(0, 4), ...scaled.data.subarray(28, 32)]).toEqual([0, 0, 0, 255, 255, 255, 255, 255]);
  const gif = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');
  expect(await shell.scalePicture(gif, 2, 2)).not.toBeNull();
  expect(await shell.scalePicture(Buffer.from('no picture'), 2, 2)).toBeNull();
});

it('loads the page again after it crashed, bridge and all', async () => {
  received.mockClear();
  window.session.send('Page.crash').catch(() => {});
  await soon(() => expect(received).toHaveBeenCalledExactlyOnceWith('loaded /'));
  await soon(async () => expect(await window.evaluate('document.title')).toBe('Till'));
});
