import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { TERRACE } from '../backoffice/demo/places';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import { entryKey } from '../backoffice/routes/configuration';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { restFinger } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

const ORDER_PRINTER_1 = 20;
const POST = 'POST Receipts/PrinterReceipt';

let office: RunningBackOffice;
let kitchen: Printer;
let terrace: Till;
let marta: Waiter;

/** The kitchen's printer hangs on the terrace's till; nobody has sent the bar's orders there yet. */
beforeAll(async () => {
  kitchen = await startPrinter();
  office = await startBackOffice();
  const { tables } = office;
  const isMeant = (each: { cashpointId: number; deviceId: number }) =>
    each.cashpointId === TERRACE && each.deviceId === ORDER_PRINTER_1;
  tables.edit('devices', Number(tables.all('devices').find(isMeant)?.rowId), { tcpport: kitchen.port });
  for (const { rowId } of tables.all('kitchenPrinters'))
    tables.edit('kitchenPrinters', rowId, { destinationScreen: '' });
  const [bar, other] = await Promise.all([Till.openInHost(office), Till.openInHost(office)]);
  marta = new Waiter(bar, 'Marta Keller');
  terrace = other;
  await terrace.bind(office, TERRACE);
  await marta.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await Promise.all([marta?.till.close(), terrace?.close()]);
  await office?.stop();
  await kitchen?.stop();
});

const cooked = (dish: string) => kitchen.printed.filter((job) => paperText(job).includes(dish)).length;
const isSent = (dish: string) => marta.page.getByRole('button', { name: dish, description: 'Order sent' });
const waiting = () => office.tables.all('waitingReceipts');

it('sends the orders of a kitchen to where its printer hangs', async () => {
  const { page } = marta;
  await page.getByText('Actions', { exact: true }).click();
  await page.getByText('Settings', { exact: true }).click();
  await page.getByRole('tab', { name: 'Kitchen printers' }).click();
  await marta.press('Kitchen', 'Edit');
  const dialog = page.getByRole('dialog', { name: 'Kitchen' });
  const choose = async (field: RegExp, option: string) => {
    await dialog.getByRole('button', { name: field }).click();
    await page.getByRole('menuitemradio', { name: option }).click();
  };
  await choose(/^Print at POS/, 'Terrace (2)');
  await choose(/^Printer/, 'Kitchen');
  const repair = office.disturbances.add('PUT KitchenPrinterNet', { kind: 'refuse', status: 500 });
  await marta.press('Save');
  await page.getByText('The device could not be saved').waitFor();
  expect(await dialog.count()).toBe(1);
  repair();
  await restFinger();
  await marta.press('Save');
  await dialog.waitFor({ state: 'hidden' });
  expect(office.tables.get('kitchenPrinters', 11)).toMatchObject({ toCashPointId: TERRACE, printerId: 1 });
  await marta.press('Back');
  await marta.press('New invoice', '5');
});

it('cooks an order once, though the answer to it was lost and the other till hears of it twice', async () => {
  office.disturbances.add(POST, { kind: 'cutAfter' }, 1);
  await marta.press('Pan-fried pike-perch', 'Send');
  await vi.waitUntil(() => cooked('pike-perch') > 0);
  await isSent('Pan-fried pike-perch').waitFor();
  await terrace.page.evaluate(() => globalThis.till.loadData());
  await vi.waitUntil(() => waiting().length === 0);
  await terrace.skipWaiting(5000);
  expect(cooked('pike-perch')).toBe(1);
});

it('says which order the kitchen lacks, and brings it there when the back office answers again', async () => {
  const repair = office.disturbances.add(POST, { kind: 'cutBefore' });
  await marta.press('Creamy salmon soup', 'Send');
  await marta.till.skipWaiting(10_000);
  await marta.page.getByText(/^Tell the kitchen .*: Order \d+ \(Table 5\)\. It has not reached POS 2 yet/).waitFor();
  expect(await isSent('Creamy salmon soup').count()).toBe(0);
  repair();
  await marta.till.skipWaiting(10_000);
  await isSent('Creamy salmon soup').waitFor();
  await vi.waitUntil(() => cooked('soup') > 0);
  await marta.page.getByText(/has not reached POS/).waitFor({ state: 'hidden' });
  expect(cooked('soup')).toBe(1);
});

it('prints after a power cut what came in before, and tells the cook what may have been there already', async () => {
  kitchen.setPaper(false);
  await marta.press('Pan-fried pike-perch', 'Send');
  await terrace.until((state) => state.printers.jobs.length > 0 && state.printers.printing);
  await vi.waitUntil(() => waiting().length === 0);
  await terrace.page.evaluate(() => globalThis.till.saved());
  await terrace.kill();
  kitchen.setPaper(true);
  await terrace.start();
  await vi.waitUntil(() => kitchen.printed.some((job) => paperText(job).includes('Maybe printed before')));
});

it('cooks without the hub, too, where the company has switched it off', async () => {
  const off = { section: 'VX5', keyword: 'socketOff', booleanValue: true };
  office.tables.put('configuration', entryKey(off), off);
  for (const till of [marta.till, terrace]) await till.page.evaluate(() => globalThis.till.loadData());
  await vi.waitUntil(() => office.hub.connections() === 0);
  await Promise.all([marta.till.untilOnline(), terrace.untilOnline()]);
  await marta.press('Creamy salmon soup', 'Send');
  await vi.waitUntil(() => waiting().length > 0);
  await terrace.skipWaiting(30_000);
  await vi.waitUntil(() => cooked('soup') === 2);
});
