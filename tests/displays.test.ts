import { afterAll, beforeAll, expect, it } from 'vitest';
import { printOn } from '../backoffice/demo/devices';
import { cashpoints } from '../backoffice/demo/places';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import { entryKey, POS } from '../backoffice/routes/configuration';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let printer: Printer;
let ada: Waiter;
let kitchen: Till;
let queue: Waiter;

const QUEUE = 4;

beforeAll(async () => {
  office = await startBackOffice();
  printer = await startPrinter();
  printOn(office, { receipts: printer.port, kitchen: printer.port, bar: printer.port });
  office.tables.put('cashpoints', QUEUE, {
    ...cashpoints[0],
    cashpointId: QUEUE,
    activationCode: '444455556666',
  } as never);
  const numbers = { section: POS, keyword: 'useQueueNumbers', booleanValue: true, textValue: '', intValue: 1 };
  office.tables.put('configuration', entryKey(numbers), numbers);
  ada = new Waiter(await Till.openInHost(office), 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
  kitchen = await Till.open(office);
  await kitchen.bind(office, 2);
  queue = new Waiter(await Till.open(office), 'Bruno Okafor');
  await queue.till.bind(office, QUEUE);
});

afterAll(async () => {
  await Promise.all([ada?.till, kitchen, queue?.till].map((till) => till?.close()));
  await office?.stop();
  await printer?.stop();
});

const look = async (name: string) => {
  if (!process.env.LOOK) return;
  for (const [who, { page }] of Object.entries({ till: ada, kitchen, queue })) {
    await page.screenshot({ path: `${process.env.LOOK}/${name}-${who}.png` });
  }
};

const order = async (...dishes: string[]) => {
  await ada.press('New invoice', 'No table', ...dishes, 'Send', 'Back');
};

/** How far the kitchen is with a dish, as the back office knows it. */
const stateOf = (dish: string): string | undefined => {
  const row = office.tables.all('kitchenOrderRows').find(({ productName }) => productName === dish);
  return row && office.tables.get('kitchenStatuses', row.statusId)?.statusName;
};

it('shows what is cooked and what can be picked up, and never cooks again what was called off', async () => {
  await kitchen.page.getByText(/^Kitchen/).click();
  await queue.logIn();
  await queue.page.getByText('Queue').first().click();
  await order('Margherita', 'French fries');
  await order('Creamy salmon soup', 'Crème brûlée');
  for (const { page } of [kitchen, queue]) await page.getByText('#002').waitFor();
  await look('cooked');

  await queue.button('Ready').last().click();
  await queue.button('Handed over').waitFor();
  await ada.page.getByText('#1000002').click();
  await ada.callManager('Marta Keller');
  await ada.page.getByText('Crème brûlée').first().click();
  await ada.press('Delete row', 'Delete');
  await expect.poll(() => stateOf('Crème brûlée')).toBe('Cancelled');
  await look('ready');
  await queue.press('Undo');
  await queue.button('Handed over').waitFor({ state: 'detached' });
  expect(['Creamy salmon soup', 'Crème brûlée'].map(stateOf)).toEqual(['New', 'Cancelled']);
  await look('undone');
});

it('goes on telling how long guests wait, also while the back office is silent', async () => {
  office.disturbances.add('GET KDS', { kind: 'silent' });
  const { page } = kitchen;
  await page.getByRole('button', { name: 'Refresh data' }).click();
  await page.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 25 * 60_000;
  });
  await expect.poll(() => page.getByText('25 min').count(), { timeout: 40_000 }).toBeGreaterThan(0);
  expect(await page.getByText('Margherita').isVisible()).toBe(true);
});
