import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { printOn } from '../backoffice/demo/devices';
import { orderOnTheWeb } from '../backoffice/demo/webGuests';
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

/** A guest has ordered on the web, and the till takes that by itself. */
function orderByItself(): void {
  orderOnTheWeb(office);
  office.tables.edit('webOrders', 1, { autoConfirm: true });
  office.tables.edit('fixedAnswers', 'Config/ShouldChangeAutoAcceptWebOrder', { data: true });
}

beforeAll(async () => {
  [kitchen, bar] = await Promise.all([startPrinter(), startPrinter()]);
  office = await startBackOffice();
  printOn(office, { kitchen: kitchen.port, bar: bar.port });
  orderByItself();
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

it('cooks what was asked for on the web, and keeps it when a waiter adds to it', async () => {
  await ada.page.getByText('#501').click();
  await ada.page.getByText('No onions').click();
  const drawer = ada.page.getByRole('dialog', { name: 'Cheeseburger' });
  await ada.press('+1');
  for (const [button, choice] of [
    ['Change side dishes', 'Fried egg'],
    ['Edit special requests', 'No nuts'],
  ] as const) {
    await ada.press(button);
    await ada.page.getByRole('dialog').getByText(choice, { exact: true }).click();
    await ada.press('Confirm');
    await drawer.getByText(choice).waitFor();
  }
  await drawer.getByTestId('close-drawer-button').click();
  await ada.press('Send');
  await vi.waitUntil(() => kitchen.printed.length === 2);
  const [first, second] = papers(kitchen).map((text) => text.split(/\n-+\n/)[1]);
  expect(first).toBe('1. Course\n1  Cheeseburger\n- No onions\n1   — Bacon');
  expect(second).toBe('1. Course\n1  Cheeseburger\n- No onions\n- No nuts\n1   — Bacon\n2   — Fried egg');
  await ada.press('Back');
});

it('shows no order as sent that the kitchen lacks, and sends it again when the printer is back', async () => {
  await kitchen.stop();
  await ada.press('New invoice', '5');
  await ada.press('Pan-fried pike-perch', 'Send');
  await ada.page.getByText(/^Not printed: Order \d+ \(Table 5\)/).waitFor();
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
