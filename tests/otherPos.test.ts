import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { TERRACE } from '../backoffice/demo/places';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

const ORDER_PRINTER_1 = 20;
const POST = 'POST Receipts/PrinterReceipt';

let office: RunningBackOffice;
let kitchen: Printer;
let terrace: Till;
let ada: Waiter;

/** The kitchen's printer hangs on the terrace's till, and prints what the bar orders as well. */
beforeAll(async () => {
  kitchen = await startPrinter();
  office = await startBackOffice();
  const { tables } = office;
  const printer = tables
    .all('devices')
    .find((each) => each.cashpointId === TERRACE && each.deviceId === ORDER_PRINTER_1);
  tables.edit('devices', Number(printer?.rowId), { tcpport: kitchen.port });
  for (const { rowId, kitchenPrinterId } of tables.all('kitchenPrinters')) {
    if (kitchenPrinterId === 1)
      tables.edit('kitchenPrinters', rowId, { toCashPointId: TERRACE, destinationScreen: '' });
  }
  const [bar, other] = await Promise.all([Till.openInHost(office), Till.openInHost(office)]);
  ada = new Waiter(bar, 'Ada Lindqvist');
  terrace = other;
  await terrace.bind(office, TERRACE);
  await ada.startDay('111122223333', '100 €');
  await ada.press('New invoice', '5');
});

afterAll(async () => {
  await Promise.all([ada?.till.close(), terrace?.close()]);
  await office?.stop();
  await kitchen?.stop();
});

const cooked = (dish: string) => kitchen.printed.filter((job) => paperText(job).includes(dish)).length;
const isSent = (dish: string) => ada.page.getByRole('button', { name: dish, description: 'Order sent' });
const waiting = () => office.tables.all('waitingReceipts');

it('cooks an order once, though the answer to it was lost and the other till hears of it twice', async () => {
  office.disturbances.add(POST, { kind: 'cutAfter' }, 1);
  await ada.press('Pan-fried pike-perch', 'Send');
  await vi.waitUntil(() => cooked('pike-perch') > 0);
  await isSent('Pan-fried pike-perch').waitFor();
  await terrace.page.evaluate(() => globalThis.till.loadData());
  await vi.waitUntil(() => waiting().length === 0);
  await terrace.skipWaiting(5000);
  expect(cooked('pike-perch')).toBe(1);
});

it('says which order the kitchen lacks, and brings it there when the back office answers again', async () => {
  const repair = office.disturbances.add(POST, { kind: 'cutBefore' });
  await ada.press('Creamy salmon soup', 'Send');
  await ada.till.skipWaiting(10_000);
  await ada.page.getByText(/^Order \d+ \(Table 5\) has not reached POS 2 yet/).waitFor();
  expect(await isSent('Creamy salmon soup').count()).toBe(0);
  repair();
  await ada.till.skipWaiting(10_000);
  await isSent('Creamy salmon soup').waitFor();
  await vi.waitUntil(() => cooked('soup') > 0);
  await ada.page.getByText(/has not reached POS/).waitFor({ state: 'hidden' });
  expect(cooked('soup')).toBe(1);
});

it('prints after a power cut what came in before, and tells the cook what may have been there already', async () => {
  kitchen.setPaper(false);
  await ada.press('Pan-fried pike-perch', 'Send');
  await terrace.until((state) => state.printers.jobs.length > 0 && state.printers.printing);
  await vi.waitUntil(() => waiting().length === 0);
  await terrace.kill();
  kitchen.setPaper(true);
  await terrace.start();
  await vi.waitUntil(() => kitchen.printed.some((job) => paperText(job).includes('Maybe printed before')));
});
