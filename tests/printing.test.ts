import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { productNamed } from '../backoffice/demo/catalog';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

let office: RunningBackOffice;
let till: Till;
let printers: Printer[];

beforeAll(async () => {
  printers = await Promise.all([startPrinter(), startPrinter(), startPrinter()]);
  office = await startBackOffice();
  const [receipts, kitchen, bar] = printers.map(({ port }) => port);
  for (const device of office.tables.all('devices')) {
    const tcpport = { 14: receipts, 20: kitchen, 21: bar }[Number(device.deviceId)];
    if (tcpport) office.tables.edit('devices', device.rowId, { tcpport });
  }
  till = await Till.openInHost(office);
});

afterAll(async () => {
  await till?.close();
  await office.stop();
  for (const printer of printers) await printer.stop();
});

it('prints from its own window: the order in the kitchen and at the bar, the bill at the counter', async () => {
  await till.bind(office, 1);
  await till.logIn('Ada');
  const sales = ['Ribeye 300 g', 'House lager 0.5 l'].map(productNamed);
  const invoiceNo = await till.page.evaluate((goods) => globalThis.till.orderAndPrint(goods), sales);
  await vi.waitFor(() => expect(printers.map(({ printed }) => printed.length)).toEqual([1, 1, 1]), 15_000);
  const [bill, kitchen, bar] = printers.map(({ printed }) => paperText(printed[0] as Buffer));
  expect(bill).toContain(`No. ${invoiceNo}`);
  expect(bill).toMatch(/^Total +46\.30 EUR$/m);
  expect(kitchen).toMatch(/^1 {2}Ribeye$/m);
  expect(bar).toMatch(/^1 {2}Lager large$/m);
  expect(till.errors).toEqual([]);
});
