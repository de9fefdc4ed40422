import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { listen } from '../backoffice/listen';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let kitchen: Printer;
let bar: Printer;
let ada: Waiter;

beforeAll(async () => {
  [kitchen, bar] = await Promise.all([startPrinter(), startPrinter()]);
  office = await startBackOffice();
  const ports: Record<number, number> = { 20: kitchen.port, 21: bar.port };
  for (const { deviceId, rowId } of office.tables.all('devices')) {
    const tcpport = ports[Number(deviceId)];
    if (tcpport) office.tables.edit('devices', rowId, { tcpport });
  }
  ada = new Waiter(await Till.openInHost(office), 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await ada?.till.close();
  await office?.stop();
  await Promise.all([kitchen, bar].map((printer) => printer?.stop()));
});

const papers = ({ printed }: Printer) => printed.map(paperText);
const sent = () => ada.page.getByRole('button', { name: /^1x/, description: 'Order sent' });

it('shows no order as sent that the kitchen lacks, and sends it again when the printer is back', async () => {
  await kitchen.stop();
  await ada.press('New invoice', '5');
  await ada.press('Pan-fried pike-perch', 'Send');
  await ada.page.getByText(/^Order \d+ \(Table 5\) was not printed/).waitFor();
  expect(await sent().count()).toBe(0);
  kitchen = await startPrinter(kitchen.port);
  await ada.press('Send');
  await sent().waitFor();
  expect(papers(kitchen)).toEqual([expect.stringContaining('1  Pan-fried pike-perch')]);
});

it('waits for a printer that is busy with the paper of another till', async () => {
  const { port } = bar;
  await bar.stop();
  const refused: Socket[] = [];
  const busy = createServer((socket) => refused.push(socket.end()));
  await listen(busy, port);
  await ada.press('House lager 0.5 l', 'Send');
  await vi.waitUntil(() => refused.length > 1);
  busy.close();
  bar = await startPrinter(port);
  await vi.waitUntil(() => bar.printed.length > 0);
  expect(papers(bar)).toEqual([expect.stringContaining('Lager large')]);
});
