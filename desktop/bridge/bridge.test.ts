import { beforeEach, expect, it, vi } from 'vitest';
import type { ShellWindow } from '../shell/shell';
import type { HostApi } from './hostApi';
import { createHostApi } from './hostApi';
import { listenToPages, sendEvent } from './hostLink';
import type { PageLink } from './pageLink';
import { createPageLink } from './pageLink';
import { RequestTable } from './requestTable';

const KEY = 'only the page knows';

let table: RequestTable;
let link: PageLink;
let page: HostApi;
let window: ShellWindow;
let send: (text: string) => void;

beforeEach(() => {
  table = new RequestTable();
  const receive = listenToPages(table, KEY);
  window = { isDestroyed: false, post: (text: string) => link.receive(text) } as ShellWindow;
  send = (text) => receive(window, text);
  link = createPageLink(KEY, send);
  page = createHostApi(link, { platform: 'win32', appDirectory: 'C:\\till', downloadsDirectory: 'C:\\downloads' });
});

it('brings bytes and dates across as what they are', async () => {
  const mtime = new Date('2025-03-01T18:00:00.123Z');
  const printed = vi.fn<(receipt: Uint8Array) => void>();
  table.handle('hardware:printToTcpPrinter', ([{ receipt }]) => {
    printed(receipt);
    return true;
  });
  table.handle('filesystem:stat', ([path]) => ({ name: path, path, isFile: true, isDirectory: false, mtime }));
  const receipt = Uint8Array.from({ length: 70_000 }, (_, index) => index % 256);
  expect(await page.hardware.printer.printToTcpPrinter(receipt, { port: 'TCP' })).toBe(true);
  expect(printed).toHaveBeenCalledExactlyOnceWith(receipt);
  expect((await page.filesystem.stat('log')).mtime).toEqual(mtime);
});

it('rejects with the bare text of the failure, or answers a record where the page expects one', async () => {
  const fail = () => Promise.reject(new Error('DRV_PRINTER_NOT_AVAILABLE'));
  table.handle('hardware:printToDrvPrinter', fail);
  table.handle('hardware:terminal:sendRequest', fail);
  table.handle('hardware:hotellinx:exchange', fail);
  table.handle('nodeFetch:fetch', fail);
  const error = 'DRV_PRINTER_NOT_AVAILABLE';
  await expect(page.hardware.printer.printToDrvPrinter(new Uint8Array(), {})).rejects.toThrow(
    /^DRV_PRINTER_NOT_AVAILABLE$/,
  );
  const request = { host: '10.0.0.5', port: 4445, data: '' };
  expect(await page.hardware.terminal.sendRequest(request)).toEqual({ success: false, error });
  expect(
    await page.hardware.hotellinx.exchange({ ...request, message: '', connectTimeoutMs: 1, answerTimeoutMs: 1 }),
  ).toEqual({ success: false, error: { kind: 'connect', afterSend: false, message: error } });
  expect(await page.nodeFetch.fetch({ method: 'GET', url: '' })).toEqual({ success: false, status: 0, error });
});

it('answers at once where nobody serves a channel', async () => {
  await expect(page.hardware.printer.listComPorts()).rejects.toThrow('Not available: hardware:listComPorts');
  expect(await page.hardware.idCardReader.readCard()).toMatchObject({ success: false });
  await expect(link.request('hardware:__proto__' as 'hardware:listComPorts')).rejects.toThrow('Not available');
  expect(page.hardware.terminal.closeLogConnection()).toBe(true);
});

it('hears only who knows the key of this start', async () => {
  const checked = vi.fn(() => true);
  table.handle('filesystem:exists', checked);
  void createPageLink('guessed', send).request('filesystem:exists', 'x');
  await page.filesystem.exists('y');
  expect(checked).toHaveBeenCalledOnce();
});

it('keeps the late answer to a page that was loaded anew from the page that is there now', async () => {
  let answer = (_exists: boolean): void => {};
  table.handle('filesystem:exists', ([path]) => path === 'new' || new Promise((resolve) => (answer = resolve)));
  void page.filesystem.exists('old');
  link = createPageLink(KEY, send);
  const now = link.request('filesystem:exists', 'new');
  answer(false);
  expect(await now).toBe(true);
});

it('takes away the listeners of one group and leaves the others', () => {
  const [first, second, other] = [vi.fn(), vi.fn(), vi.fn()];
  page.autoUpdater.onUpdateAvailable(first);
  page.autoUpdater.onUpdateAvailable(second);
  const removeOther = link.listen('autoUpdater:onUpdateAvailable', other);
  sendEvent(window, 'autoUpdater:onUpdateAvailable', { version: '2.1.0' });
  page.autoUpdater.removeAllListeners();
  sendEvent(window, 'autoUpdater:onUpdateAvailable', { version: '2.1.0' });
  removeOther();
  sendEvent(window, 'autoUpdater:onUpdateAvailable', { version: '2.1.0' });
  expect([first, second, other].map((listener) => listener.mock.calls.length)).toEqual([1, 1, 2]);
});
