import { beforeEach, expect, it, vi } from 'vitest';
import type { AskingPage } from './bridge/requestTable';
import type { HostMessage } from './bridge/wire';
import { fromWire } from './bridge/wire';
import { CustomerDisplay } from './customerDisplay';
import type { HostOptions } from './host';
import { Host } from './host';
import { answerNotifications } from './notifications';
import type { MemoryWindow } from './shell/memory/memoryShell';
import { MemoryShell } from './shell/memory/memoryShell';
import type { Display } from './shell/shell';
import { LoadFailure } from './shell/shell';
import { texts } from './texts';
import { zoomFor } from './zoom';

function display(id: string, left: number, width: number, primary = false): Display {
  const bounds = { left, top: 0, width, height: 768 };
  return { id, primary, bounds, workArea: { ...bounds, height: 728 } };
}
const counter = display('1', 0, 1366, true);
const guestSide = display('2', 1366, 1024);
const wall = display('3', 2390, 1280);

const page: AskingPage = { send: () => {} };
let shell: MemoryShell;
let end: ReturnType<typeof vi.fn<HostOptions['end']>>;

async function run({ displays = [counter, guestSide, wall], platform = 'win32' } = {}): Promise<Host> {
  shell = new MemoryShell(displays);
  const host = new Host({ shell, platform, end });
  new CustomerDisplay(host);
  answerNotifications(host);
  await host.openWindows();
  return host;
}

const mainWindow = (): MemoryWindow => shell.mainWindows.at(-1) as MemoryWindow;
const openGuests = (): MemoryWindow[] => shell.guestWindows.filter(({ isDestroyed }) => !isDestroyed);
const told = (window = mainWindow()): HostMessage[] => window.posted.map((text) => fromWire<HostMessage>(text));

beforeEach(() => {
  end = vi.fn();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});

it.each([
  [1023, 1],
  [1024, 0.75],
  [1366, 0.75],
  [1439, 0.75],
  [1440, 1],
])('on a work area %i wide the page is drawn at %f of its size', (width, zoom) => {
  expect(zoomFor(width)).toBe(zoom);
});

it('opens the main window as large as the work area and takes the splash away when the page can be seen', async () => {
  await run();
  expect(mainWindow().options.bounds).toMatchObject({ width: 1366, height: 728 });
  expect(mainWindow().done).toEqual(['maximise', 'show']);
  expect(shell.splashes).toBe(0);
});

it('opens a window of 800 by 600 where the display tells no size', async () => {
  await run({ displays: [] });
  expect(mainWindow().options.bounds).toMatchObject({ width: 800, height: 600 });
});

it('brings the till forward when it is started again, and gives its page the address', async () => {
  const host = await run();
  mainWindow().minimised = true;
  host.startedAgain(['--flag', 'C:\\till\\host', 'vornex://bill/17', 'https://second.test']);
  await vi.waitFor(() => expect(mainWindow().done.slice(2)).toEqual(['restore', 'show', 'focus']));
  expect(told()).toEqual([{ event: 'shim:openedWithUrl', payload: 'vornex://bill/17' }]);
});

it('ends with its main window, the guest’s window first, and waits for no link forever', async () => {
  vi.useFakeTimers();
  const host = await run();
  await host.table.answer('secondaryDisplay:openWindow', [{ screenId: '2' }], page);
  host.beforeQuit(() => Promise.reject(new Error('the scale is stuck')));
  host.beforeQuit(() => new Promise(() => {}));
  await mainWindow().destroy();
  await vi.advanceTimersByTimeAsync(5000);
  expect(openGuests()).toEqual([]);
  expect(shell.hasQuit).toBe(true);
  expect(end).toHaveBeenCalledExactlyOnceWith(null);
  host.send('autoUpdater:onUpdateError', 'nobody is there any more');
  vi.useRealTimers();
});

it('starts again for a user who is quicker than its end', async () => {
  const host = await run();
  let finish = () => {};
  host.beforeQuit(() => new Promise<void>((resolve) => (finish = resolve)));
  await mainWindow().destroy();
  host.startedAgain(['vornex://bill/18']);
  expect(end).not.toHaveBeenCalled();
  finish();
  await vi.waitFor(() => expect(end).toHaveBeenCalledExactlyOnceWith(['vornex://bill/18']));
});

it('stays without a window on macOS, and opens a new one that hears of displays and events', async () => {
  const host = await run({ platform: 'darwin' });
  await mainWindow().destroy();
  expect(shell.hasQuit).toBe(false);
  shell.activate();
  await vi.waitFor(() => expect(shell.mainWindows).toHaveLength(2));
  host.send('pushNotifications:onToken', 'abc');
  await vi.waitFor(() => expect(told()).toEqual([{ event: 'pushNotifications:onToken', payload: 'abc' }]));
  shell.changeDisplays([counter], 'removed');
  await vi.waitFor(() => expect(told()).toContainEqual({ event: 'secondaryDisplay:onScreensChange', payload: [] }));
});

it('shows the guest’s window on the display that was asked for last, and only there', async () => {
  const { table } = await run();
  const open = (screenId: string) => table.answer('secondaryDisplay:openWindow', [{ screenId }], page);
  expect(await table.answer('secondaryDisplay:getScreens', [], page)).toEqual([
    { id: '2', width: 1024, height: 728 },
    { id: '3', width: 1280, height: 728 },
  ]);
  expect(await Promise.all([open('2'), open('3')])).toEqual([true, true]);
  expect(openGuests().map(({ options }) => options.bounds)).toEqual([wall.bounds]);
  expect(openGuests()[0]?.address).toBe('https://till.vornex.test/?secondaryDisplay=true');
  expect(openGuests()[0]?.done).toEqual(['show']);
  expect(await open('1')).toBe(true);
  expect(openGuests()[0]?.options.bounds).toEqual(counter.bounds);
  expect(await open('4')).toBe(false);
  expect(openGuests()).toEqual([]);
});

it('closes the guest’s window when any display goes, before it tells the page', async () => {
  const { table } = await run();
  await table.answer('secondaryDisplay:openWindow', [{ screenId: '2' }], page);
  shell.changeDisplays([counter, guestSide], 'removed');
  await vi.waitFor(() => expect(told()).toHaveLength(1));
  expect(openGuests()).toEqual([]);
  expect(told()).toEqual([
    { event: 'secondaryDisplay:onScreensChange', payload: [{ id: '2', width: 1024, height: 728 }] },
  ]);
});

it('says why the guest’s window stays empty', async () => {
  const { table } = await run();
  shell.loadFailure = new LoadFailure('ERR_FAILED', 'https://till.vornex.test/');
  expect(await table.answer('secondaryDisplay:openWindow', [{ screenId: '2' }], page)).toBe(true);
  await vi.waitFor(() => expect(shell.errorBoxes).toHaveLength(1));
  expect(shell.errorBoxes[0]).toEqual({
    title: texts.guestDisplayTitle,
    text: `${texts.guestDisplayFailed}\n\n${texts.errorCode}: ERR_FAILED\nhttps://till.vornex.test/`,
  });
});

it('shows notifications that have a title, and gives the page the action of a pressed one', async () => {
  const { table } = await run();
  const show = (notification: object) => table.answer('pushNotifications:showLocal', [notification], page);
  await show({ body: 'no title', action: { type: 'order' } });
  await show({ title: 'Order 5', silent: 'yes', action: { type: 'order', id: 5 } });
  expect(shell.notifications).toMatchObject([{ title: 'Order 5', body: '', silent: false }]);
  shell.notifications[0]?.press();
  expect(told()).toEqual([{ event: 'pushNotifications:onNotificationClick', payload: { type: 'order', id: 5 } }]);
});
