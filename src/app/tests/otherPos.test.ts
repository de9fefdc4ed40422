import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { QueuedAction } from '@/core/outbox/types';
import type { Store } from '@/core/store/holder';
import { systemClock } from '@/core/utils/clock';
import { ORDER_PRINTER_1, RECEIPT_PRINTER } from '@/features/devices/rules/models';
import type { Device } from '@/features/devices/types';
import { addToPrinterQueue } from '@/features/printing/actions';
import { prepareSunMiV2ProReceipt } from '@/features/printing/escpos/applyCodePage';
import { handleReceiptChange, loadReceiptsToPrint } from '@/features/printing/otherPos/receive';
import { printAtOtherPos } from '@/features/printing/otherPos/send';
import { startPrintQueue } from '@/features/printing/queue/printQueue';
import { giveUp } from '@/features/printing/queue/reports';
import { sendRestingTickets } from '@/features/printing/queue/tickets';
import type { PrintJob, PrintTarget } from '@/features/printing/types';
import { paperText } from '../../../backoffice/paper';
import type { RunningBackOffice } from '../../../backoffice/server';
import { printPaths } from '../printPaths';
import { startTill } from '../testing/startTill';

const HERE = 1;
const THERE = 2;

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

const state = () => till.getState();
const jobs = () => state().printers.jobs;
const toasts = () => state().toaster.toasts.map(({ message }) => message);

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  const devices = office.tables.all('devices').filter(({ cashpointId }) => cashpointId === HERE);
  till.dispatch({ type: 'Devices/LOAD_SUCCESS', data: devices as Device[] });
});
afterEach(() => stop());

interface Paper {
  printer?: number;
  copies?: number;
  rawReceipt?: unknown;
  added?: string;
  isImage?: boolean;
}

const SOUP = {
  printer: 1,
  copies: 0,
  rawReceipt: ['{Beep}', '1 Soup >500g', '{LF}'],
  added: '2026-12-31T12:31:00.001+02:00',
};

/** The back office holds a paper that another till has sent here. */
function arrives(id: number, paper: Paper): void {
  office.tables.put('waitingReceipts', id, { id, added: '', printer: 1, ...paper, destinationPos: HERE });
}
const waiting = () => office.tables.all('waitingReceipts').map(({ id }) => id);
const load = () => till.dispatch(loadReceiptsToPrint());

test('a paper that comes again is printed once: by the same number, or sent twice', async () => {
  arrives(1, SOUP);
  await Promise.all([load(), load()]);
  arrives(2, SOUP);
  const again = handleReceiptChange({ action: 'Insert', content: { toKitchenId: 2, cashpointId: HERE } });
  await till.dispatch(again as ReturnType<typeof loadReceiptsToPrint>);
  await vi.waitFor(() => expect(waiting()).toEqual([]));
  expect(jobs()).toMatchObject([{ receipt: SOUP.rawReceipt, device: { deviceId: ORDER_PRINTER_1 } }]);
  arrives(3, { ...SOUP, added: '2026-12-31T12:31:00.002+02:00' });
  arrives(4, { ...SOUP, added: undefined });
  arrives(5, { ...SOUP, added: undefined });
  await load();
  expect(jobs()).toHaveLength(4);
});

test('what can’t be printed here stays at the back office, and is told of once', async () => {
  arrives(1, { ...SOUP, printer: 9 });
  arrives(2, { ...SOUP, rawReceipt: undefined });
  arrives(3, { ...SOUP, isImage: true });
  await load();
  await load();
  expect([waiting(), jobs()]).toEqual([[1, 2, 3], []]);
  expect(toasts()).toEqual([
    expect.stringContaining('check the printer "Order printer 9"'),
    expect.stringContaining('check the printer "Kitchen"'),
    expect.stringContaining('check the printer "Kitchen"'),
  ]);
});

test('no till opens the drawer of another, or sends receipts to and fro', async () => {
  const receipt = { copies: 1, printer: 0, rawReceipt: ['{TEST}', '{Beep}', '{<10}', 'Tea', '{>10}', '4.50'] };
  arrives(1, receipt);
  await load();
  expect(jobs()[0]?.receipt.join('')).toBe('Tea             4.50');
  const printer = state().devices.list.find(({ deviceId }) => deviceId === RECEIPT_PRINTER) as Device;
  const device = { ...printer, destinationCashpoint: THERE, destinationPrinter: 0 };
  till.dispatch({ type: 'Devices/UPDATE_DEVICE', device });
  arrives(2, receipt);
  await load();
  expect(jobs()).toHaveLength(1);
  expect(waiting()).toContain(2);
});

const KITCHEN_THERE: PrintTarget = {
  deviceId: 1,
  alias: 'Kitchen',
  destinationCashpoint: THERE,
  isKitchenReceipt: true,
};

test('a till of this system gets the lines of an order and its bill, an older one the bytes for its printer', async () => {
  const queue = startPrintQueue(till, printPaths, systemClock);
  const older = { ...KITCHEN_THERE, destinationCashpoint: 77, codePage: 'Baltic_WPC1257' };
  const behindDriver = { ...KITCHEN_THERE, port: 'DRV' };
  const order = { name: 'Order 7', ofBill: 7, takesBack: true };
  for (const device of [behindDriver, older]) till.dispatch(addToPrinterQueue(['ž', '{LF}'], device, order));
  await vi.waitFor(() => expect(state().offline.outbox).toHaveLength(2));
  queue.stop();
  const bodies = state().offline.outbox.map(({ meta }) => (meta.offline.effect as { body?: Paper }).body);
  expect(bodies).toMatchObject([
    { destinationPos: THERE, printer: 1, copies: 0, receipt: [] },
    { destinationPos: 77, printer: 1, copies: 0, receipt: [0xfe, 0x0a], rawReceipt: [] },
  ]);
  arrives(1, { ...bodies[0], added: '' });
  await load();
  expect(jobs().at(-1)).toMatchObject({ receipt: ['ž', '{LF}'], params: order });
  // A till of the version before prints all that it gets, and its built-in printer knows text and fonts only.
  const { rawReceipt } = bodies[0] as { rawReceipt: string[] };
  expect(paperText(prepareSunMiV2ProReceipt(rawReceipt.slice(2))).trim()).toBe('');
});

test('a dish that has gone to another bill is cancelled behind its order at another till, too, where that rests', async () => {
  const print = async (text: string, ofBill: number, takesBack?: boolean) => {
    till.dispatch(addToPrinterQueue([text], KITCHEN_THERE, { ofBill, takesBack }));
    await till.dispatch(printAtOtherPos(jobs().at(-1) as PrintJob));
    const [entry] = state().offline.outbox.slice(-1) as [QueuedAction];
    return (entry.meta.offline.effect as { body: Paper }).body;
  };
  const order = await print('soup', 7);
  till.dispatch({ type: 'Printing/ORDER_WENT_ON', from: 7, to: 8 });
  const cancellation = await print('no soup', 8, true);
  till.dispatch({ type: 'Printing/FORGET_TICKETS', tickets: jobs() });
  arrives(1, order);
  await load();
  till.dispatch(giveUp(jobs()[0] as PrintJob, 'no paper'));
  expect(jobs()).toMatchObject([{ receipt: ['soup'], rests: true }]);
  arrives(2, cancellation);
  await load();
  expect(jobs().map(({ receipt, rests }) => [...receipt, rests])).toEqual([
    ['soup', undefined],
    ['no soup', undefined],
  ]);
});

test('whoever tries a printer of another till hears where to look', async () => {
  const queue = startPrintQueue(till, printPaths, systemClock);
  const printer = { deviceId: RECEIPT_PRINTER, port: 'TCP', destinationCashpoint: THERE, destinationPrinter: 0 };
  till.dispatch(addToPrinterQueue(['{TEST}', 'Tea'], printer, { name: 'Test receipt' }));
  await vi.waitFor(() => expect(state().offline.outbox).toHaveLength(1));
  const offlineAction = state().offline.outbox[0];
  till.dispatch({ type: 'Offline/DEFAULT_COMMIT', meta: { completed: true, success: true, offlineAction } });
  expect(toasts()).toEqual([expect.stringContaining(`on its way to POS ${THERE}`)]);
  expect(jobs()).toEqual([]);
  queue.stop();
});

test('an order that the back office refuses rests, and "Send" hands over exactly that one', async () => {
  const queue = startPrintQueue(till, printPaths, systemClock);
  const entries = () => state().offline.outbox;
  till.dispatch(addToPrinterQueue(['soup'], KITCHEN_THERE, { name: 'Order 7', ofBill: 7 }));
  till.dispatch(addToPrinterQueue(['cake'], KITCHEN_THERE, { name: 'Order 8', ofBill: 8 }));
  await vi.waitFor(() => expect(entries()).toHaveLength(1));
  const refuse = (entry?: QueuedAction) =>
    till.dispatch({
      type: 'Offline/DEFAULT_ROLLBACK',
      payload: { response: { status: 400 } },
      meta: { completed: true, success: false, offlineAction: entry },
    });
  for (let attempt = 0; attempt < 3; attempt += 1) refuse(entries()[0]);
  expect(jobs()).toMatchObject([{ receipt: ['soup'], rests: true }, { receipt: ['cake'] }]);
  expect(toasts()).toEqual(['Not printed: Order 7. Check the printer: Kitchen.']);
  till.dispatch(sendRestingTickets(7));
  await vi.waitFor(() => expect(entries()).toMatchObject([{ receipt: ['soup'] }]), { timeout: 5000 });
  queue.stop();
});
