import { randomInt } from 'node:crypto';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

const SHOP_TILL = 3;
const ORDER_PRINTER_1 = 20;

/** Its printers have the port of all printers: two runs at once need networks of their own. */
const network = `127.${randomInt(1, 255)}.${randomInt(1, 255)}`;

let office: RunningBackOffice;
let printer: Printer;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  printer = await startPrinter(9100, undefined, { host: `${network}.3`, name: '_MAKER\0_TM-80\0' });
  office = await startBackOffice();
  till = await Till.openInHost(office, { network: `${network}.9/255.255.255.240` });
  await till.bind(office, SHOP_TILL);
  marta = new Waiter(till, 'Marta Keller');
});

afterAll(async () => {
  await till?.close();
  await office?.stop();
  await printer?.stop();
});

const says = (text: string | RegExp) => till.page.getByText(text).first().waitFor();

it('finds a new printer for the kitchen, tries it and keeps it; says what to look at when nothing comes out', async () => {
  await till.logIn('Marta');
  await till.page.getByText('Actions', { exact: true }).click();
  await till.page.getByText('Settings', { exact: true }).click();
  await till.page.getByRole('tab', { name: 'Devices' }).click();
  await marta.press('Add device', 'Printer', 'Next', 'Order printer 1', 'Next');
  // Each step begins at its top: the printer's address is what whoever adds one looks for.
  expect(
    await till.page
      .getByRole('dialog')
      .getByTestId('scrollview')
      .evaluate((step) => step.scrollTop),
  ).toBe(0);
  await marta.press('Search network');
  await till.page.getByRole('button', { name: 'MAKER TM-80' }).click();
  await marta.press('Print test receipt');
  await says(/If nothing comes out/);
  expect(paperText(printer.printed[0] ?? Buffer.alloc(0))).toMatch(/10\.00/);

  await till.page.getByLabel('Port').fill('9999');
  await marta.press('Print test receipt');
  await says(/The test receipt was not printed/);
  await till.page.getByLabel('Port').fill('9100');
  await marta.press('Confirm');
  const kitchens = () =>
    office.tables
      .all('devices')
      .filter(({ cashpointId, deviceId }) => cashpointId === SHOP_TILL && deviceId === ORDER_PRINTER_1);
  await vi.waitUntil(() => kitchens().length > 0);
  expect(kitchens()).toMatchObject([{ port: 'TCP', ip: `${network}.3`, tcpport: 9100, destinationCashpoint: null }]);
  expect(printer.printed).toHaveLength(1);
});
