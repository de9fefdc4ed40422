import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setLogPlace } from '@/core/log/appLogger';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import { systemClock } from '@/core/utils/clock';
import { addToPrinterQueue } from '@/features/printing/actions';
import type { PrintPath, PrintPaths } from '@/features/printing/queue/printQueue';
import { startPrintQueue } from '@/features/printing/queue/printQueue';
import { printComplete, printFailed, printStart } from '@/features/printing/queue/reports';
import { sendRestingTickets } from '@/features/printing/queue/tickets';
import type { PrintParams, PrintTarget } from '@/features/printing/types';
import { makeStore } from '../store';
import { noLogFiles } from '../testing/startTill';

const KITCHEN: PrintTarget = { deviceId: 20, port: 'TCP', ip: '10.0.0.20', tcpport: 9100, alias: 'Kitchen' };
const BAR: PrintTarget = { deviceId: 21, port: 'TCP', ip: '10.0.0.21', tcpport: 9100, alias: 'Bar' };
const RECEIPTS: PrintTarget = { deviceId: 14, port: 'TCP', ip: '10.0.0.14', tcpport: 9100 };
const SERIAL: PrintTarget = { deviceId: 14, port: 'COM1', alias: 'Receipts' };

const disk = new Map<string, string>();
let till: TillStore;
let stops: (() => void)[];
/** What was tried when: "2000 soup". */
let tried: string[];
let start: number;

const tries =
  (ends: 'complete' | 'fail' | 'never'): PrintPath =>
  ({ receipt, device }) =>
  async (dispatch) => {
    tried.push(`${Date.now() - start} ${receipt.join()}`);
    dispatch(printStart('', device));
    if (ends === 'complete') dispatch(printComplete('', receipt, device));
    if (ends === 'fail') dispatch(printFailed('out of paper', receipt, device));
  };

async function startTill(writeTime = 0): Promise<void> {
  till = makeStore({
    entries: memoryEntries(disk, systemClock, writeTime),
    afterPaint: (run) => void queueMicrotask(run),
    log: () => {},
    report: () => {},
  });
  holdStore(till);
  setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
  await till.restore();
}

const startQueue = (paths: PrintPaths) => stops.push(startPrintQueue(till, paths, systemClock).stop);
const queue = (text: string, device = KITCHEN, params: PrintParams = { name: text }) =>
  till.dispatch(addToPrinterQueue([text], device, params));
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
const waiting = () => till.getState().printers.jobs.map(({ receipt }) => receipt.join());
const toasts = () => till.getState().toaster.toasts.map(({ message }) => message);

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  vi.stubGlobal('navigator', { onLine: true });
  setKeyValueEntries(memoryEntries(new Map()));
  disk.clear();
  [tried, stops, start] = [[], [], Date.now()];
  await startTill();
});

afterEach(() => {
  for (const stop of stops) stop();
  till.stop();
  holdStore(null);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('each printer goes at its own pace, and copies come out one by one', async () => {
  startQueue({ network: tries('complete') });
  for (const text of ['soup', 'soup', 'cake']) queue(text);
  queue('beer', BAR);
  await pass(5000);
  expect(tried).toEqual(['0 soup', '0 beer', '2000 soup', '4000 cake']);
  expect(waiting()).toEqual([]);
});

test('the receipt follows the pulse that opens the drawer at once', async () => {
  startQueue({ network: tries('complete') });
  queue('pulse', BAR, { forceHex: true });
  queue('receipt', BAR);
  await pass(100);
  expect(tried).toEqual(['0 pulse', '1 receipt']);
});

test('a paper is tried five times, before those that came later, and then named to the user until they have read it', async () => {
  startQueue({ network: tries('fail') });
  queue('soup');
  queue('{TEST}', KITCHEN, {});
  queue('pulse', KITCHEN, { noRetry: true });
  await pass(20_000);
  expect(tried.map((each) => each.split(' ')[1])).toEqual(['soup', 'pulse', 'soup', 'soup', 'soup', 'soup', '{TEST}']);
  expect(toasts()).toEqual(['Not printed: soup. Check the printer: Kitchen.']);
  expect(till.getState().toaster.toasts[0]?.duration).toBe(0);
});

/** The bill isn't here: it was paid at once. */
const ORDER: PrintParams = { name: 'Order', ofBill: 7 };
const CANCELLATION: PrintParams = { ...ORDER, takesBack: true };
const resting = () => till.getState().printers.jobs.flatMap(({ rests, receipt }) => (rests ? receipt.join() : []));
const names = () => tried.map((each) => each.split(' ')[1]);

test('an order that was given up rests, on the disk too, until somebody sends it to where the printer is now', async () => {
  startQueue({ network: tries('fail') });
  queue('soup', { ...KITCHEN, rowId: 4 }, ORDER);
  await pass(10_000);
  expect(resting()).toEqual(['soup']);
  await till.saved();
  for (const stop of stops) stop();
  till.stop();

  await startTill();
  let printer: string | undefined;
  startQueue({
    network(job) {
      printer = job.device.alias;
      return tries('complete')(job);
    },
  });
  queue('cake');
  await pass(10_000);
  expect([names().at(-1), resting()]).toEqual(['cake', ['soup']]);
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: { ...BAR, rowId: 4 } });
  const toast = till.getState().toaster.toasts[0];
  toast?.onPress?.(toast.id);
  await pass(0);
  expect([names().at(-1), printer, waiting(), toasts()]).toEqual(['soup', 'Bar', [], []]);
});

test('an order that its printer refuses for good can be sent again, also when its bill has gone', async () => {
  let isThere = false;
  const refuse: PrintPath =
    ({ receipt, device }) =>
    async (dispatch) =>
      dispatch(printFailed('no such printer', receipt, device, true));
  startQueue({ network: (job) => (isThere ? tries('complete') : refuse)(job) });
  queue('soup', KITCHEN, ORDER);
  await pass(3000);
  isThere = true;
  const [toast] = till.getState().toaster.toasts;
  toast?.onPress?.(toast.id);
  await pass(3000);
  expect([names(), waiting(), toasts()]).toEqual([['soup'], [], []]);
});

test('an order that was given up comes out where its kitchen’s orders go by then, and opens no drawer there', async () => {
  const kitchen = { rowId: 1, kitchenPrinterId: 5, fromCashPointId: 1, toCashPointId: 1, deviceId: KITCHEN.deviceId };
  till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: { cashpointId: 1 } as never } });
  till.dispatch({ type: 'Devices/LOAD_SUCCESS', data: [KITCHEN, RECEIPTS] });
  startQueue({ network: (job) => tries(job.device.deviceId === KITCHEN.deviceId ? 'fail' : 'complete')(job) });
  till.dispatch(addToPrinterQueue(['{Beep}', 'soup'], KITCHEN, { ...ORDER, ofKitchen: 5 }));
  await pass(15_000);
  till.dispatch({ type: 'Printing/LOAD_CONFIG_SUCCESS', data: [{ ...kitchen, deviceId: RECEIPTS.deviceId }] });
  till.dispatch(sendRestingTickets(7));
  await pass(0);
  expect([names().at(-1), waiting()]).toEqual(['soup', []]);
});

test('what is taken back comes out behind its order, however long that has rested, and on whatever bill it stands now', async () => {
  let end: 'fail' | 'complete' = 'fail';
  startQueue({ network: (job) => tries(end)(job) });
  queue('soup', KITCHEN, ORDER);
  queue('no soup', KITCHEN, CANCELLATION);
  await pass(15_000);
  expect([new Set(names()), resting()]).toEqual([new Set(['soup']), ['soup', 'no soup']]);
  end = 'complete';
  queue('more', KITCHEN, ORDER);
  await pass(3000);
  expect(resting()).toEqual(['soup', 'no soup']);
  till.dispatch({ type: 'Printing/ORDER_WENT_ON', from: 7, to: 8 });
  queue('less', KITCHEN, { ...CANCELLATION, ofBill: 8 });
  await pass(10_000);
  expect(tried.slice(5).map((each) => each.replace(/^\d+ /, ''))).toEqual(['more', 'soup', 'no soup', 'less']);
});

test('a printer that this till has no way to fails like any other', async () => {
  startQueue({ network: tries('complete') });
  queue('soup', SERIAL);
  queue('cake');
  await pass(10_000);
  expect(tried).toEqual(['0 cake']);
  expect(toasts()).toEqual(['Not printed: soup. Check the printer: Receipts.']);
});

test('without a network only the network’s papers wait, which the user hears, and no drawer opens later', async () => {
  vi.stubGlobal('navigator', { onLine: false });
  startQueue({ network: tries('complete'), serial: tries('complete') });
  queue('soup');
  queue('pulse', KITCHEN, { forceHex: true });
  queue('receipt', SERIAL);
  await pass(3000);
  expect([waiting(), toasts()]).toEqual([['soup'], []]);
  await pass(20_000);
  expect(toasts()).toEqual(['Not printed: soup. Check the printer: Kitchen.']);
  vi.stubGlobal('navigator', { onLine: true });
  queue('cake');
  await pass(0);
  expect([tried, toasts()]).toEqual([['0 receipt', '23000 soup'], []]);
});

test('a print that never reports back gives way to the next order after six seconds', async () => {
  startQueue({ network: tries('never') });
  queue('soup');
  await pass(5000);
  queue('cake');
  await pass(900);
  expect(tried).toEqual(['0 soup']);
  await pass(100);
  queue('tea');
  await pass(0);
  expect(tried).toEqual(['0 soup', '6000 soup']);
});

test('a paper that breaks the way to its printer is given up like any other', async () => {
  startQueue({ network: () => async () => Promise.reject(new Error('not a text')) });
  queue('soup');
  await pass(20_000);
  expect([waiting(), toasts()]).toEqual([[], ['Not printed: soup. Check the printer: Kitchen.']]);
});

test('a printer that takes minutes over a paper is left to it', async () => {
  startQueue({
    network:
      ({ receipt, device }) =>
      async (dispatch) => {
        tried.push(receipt.join());
        dispatch(printStart('', device, 180_000));
      },
  });
  queue('picture');
  await pass(60_000);
  queue('cake');
  await pass(60_000);
  expect(tried).toEqual(['picture']);
});

test('what waits when the till dies is printed after its next start, and opens no drawer then', async () => {
  startQueue({ network: tries('never') });
  queue('soup');
  queue('pulse', KITCHEN, { forceHex: true });
  await pass(10);
  expect(till.getState().printers.printing).toBe(true);
  await till.saved();
  for (const stop of stops) stop();
  till.stop();

  await startTill();
  expect(till.getState().printers).toMatchObject({ printing: false, busyPrinters: {} });
  startQueue({ network: tries('complete') });
  await pass(5000);
  expect([tried, waiting()]).toEqual([['0 soup', '10 soup'], []]);
});

test('a reload of the shop’s data takes no order from the kitchen', () => {
  queue('soup');
  till.dispatch({ type: 'RELOAD_FULL_DATA' });
  expect(waiting()).toEqual(['soup']);
});

test.each([
  ['slow', 200, true],
  ['hanging', 60_000, false],
])('a paper waits for a %s disk, but never long', async (_, writeTime, isKnown) => {
  till.stop();
  await startTill(writeTime);
  const known: boolean[] = [];
  startQueue({ network: () => async () => void known.push([...disk.values()].join().includes('bill')) });
  queue('bill');
  await pass(1500);
  expect(known).toEqual([isKnown]);
});
