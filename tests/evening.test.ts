import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { barcodeOf, productNamed } from '../backoffice/demo/catalog';
import { printOn } from '../backoffice/demo/devices';
import { paperText } from '../backoffice/paper';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { pressTwice } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

const MANAGER = 'Marta Keller';
const HAPPY_HOUR = 2;

let office: RunningBackOffice;
let receipts: Printer;
let kitchen: Printer;
let bar: Printer;
let ada: Waiter;
let bruno: Waiter;

beforeAll(async () => {
  [receipts, kitchen, bar] = await Promise.all([startPrinter(), startPrinter(), startPrinter()]);
  office = await startBackOffice();
  printOn(office, { receipts: receipts.port, kitchen: kitchen.port, bar: bar.port });
  // The beer costs the same at whatever hour this runs.
  office.tables.edit('priceClasses', HAPPY_HOUR, { validSalePriceGroup: null });
  const [first, second] = await Promise.all([Till.openInHost(office), Till.openInHost(office)]);
  ada = new Waiter(first, 'Ada Lindqvist');
  bruno = new Waiter(second, 'Bruno Okafor');
  await Promise.all([ada.startDay('111122223333', '100 €', '50 €'), bruno.startDay('222233334444', '100 €')]);
});

afterAll(async () => {
  await Promise.all([ada?.till.close(), bruno?.till.close()]);
  await office?.stop();
  await Promise.all([receipts, kitchen, bar].map((printer) => printer?.stop()));
});

/** What has come out since the last look; `title` tells the receipts from the slips of the cash drawer. */
async function takePapers(printer: Printer, count: number, title = ''): Promise<string[]> {
  const papers = () => printer.printed.map(paperText).filter((text) => text.includes(title));
  await vi.waitUntil(() => papers().length >= count);
  const taken = papers();
  printer.printed.length = 0;
  return taken;
}

/** The orders on new tickets, each between its rules. */
const takeOrders = async (printer: Printer, count = 1): Promise<string[]> =>
  (await takePapers(printer, count)).map((ticket) => ticket.split(/^-+\n/m)[1] ?? '');

/** The bills that the back office has of a table. */
const billsAt = (table: string) =>
  office.tables.all('bills').flatMap(({ header }) => (header.tableId === table ? [header] : []));

const isClosed = (table: string) => vi.waitUntil(() => billsAt(table).some(({ closed }) => closed));

it('serves a table, from the first beer to the receipt', async () => {
  await ada.press('New invoice', '5', 'House lager 0.5 l', 'House lager 0.5 l');
  await ada.chooseCourse('Mains');
  await ada.order('Grilled sirloin 200 g', 'Medium', 'Sweet potato fries on the side');
  await ada.find('rosé', /^Provence rosé 12 cl/);
  await ada.type(barcodeOf(productNamed('Bottled lemonade').productId));
  await ada.button('Pay 58.70 €').waitFor();
  await ada.press('Send');
  expect(await takeOrders(kitchen)).toEqual([
    '3. Course\n1  Sirloin\n- Medium\n1   — Sweet potato fries on the side\n',
  ]);
  expect(await takeOrders(bar)).toEqual([
    '1. Course\n1  Lager large\n1  Lager large\n3. Course\n1  Provence rosé 12 cl\n2 Lager large in all\n1 Provence rosé 12 cl in all\n',
  ]);
  await bruno.press('New invoice');
  await bruno.button('5 1').waitFor();

  await ada.press('Espresso');
  await ada.callManager(MANAGER);
  await ada
    .button(/^1x House lager/)
    .first()
    .click();
  await ada.press('Delete row', 'Delete', 'Superuser', 'Pay 54.10 €');
  await ada.pay('Lunch voucher', '2', '0');
  await ada.pay('Cash', '50 €');
  await ada.finish('15.90 €');

  await vi.waitUntil(() => receipts.printed.some((paper) => paper.includes('Provence ros\xe9', 0, 'latin1')));
  const [receipt] = await takePapers(receipts, 1, 'RECEIPT');
  expect(receipt).toContain(`
     1 House lager 0.5 l                    7.40
     1 Grilled sirloin 200 g               29.80
     1  — Sweet potato fries on the side    1.50
     1 Provence rosé 12 cl                  9.20
     1 Bottled lemonade                     3.20
     1  — Bottle deposit                    0.20
     1 Espresso                             2.80
------------------------------------------------
Total          54.10 EUR
Cash                                       50.00
Change                                     15.90
Lunch voucher                              20.00

Without VAT                                46.02
VAT 0.0 %                                   0.00
VAT 25.5 %                                  4.02
VAT 13.5 %                                  4.06
`);
  expect(await takeOrders(bar, 2)).toEqual(['1. Course\n1  Lager large\n', '3. Course\n1  Espresso\n']);
  await isClosed('5');
  const voucher = { paymentType: 101, paymentSum: 20 };
  const cash = { paymentType: 1, paymentSum: 34.1, cashIn: 50, cashOut: 15.9 };
  expect(billsAt('5')).toMatchObject([{ invoiceSum: 54.1, payments: [voucher, cash] }]);
  await bruno.button('5').waitFor();
  await bruno.press('Back');
  expect([...ada.till.errors, ...bruno.till.errors]).toEqual([]);
});

it('goes on while the back office is out of reach, and tells it everything once', async () => {
  await ada.press('New invoice', '6', 'House lager 0.5 l', 'Send');
  await takeOrders(bar);
  await bruno.press('New invoice');
  await bruno.button('6 1').waitFor();
  const reconnect = office.disturbances.add(/^/, { kind: 'silent' });
  office.hub.turn(false);

  await ada.chooseCourse('Mains');
  await ada.press('Pan-fried pike-perch', 'French fries', 'Send');
  expect(await takeOrders(kitchen)).toEqual(['3. Course\n1  Pan-fried pike-perch\n1  French fries\n']);
  await ada.press('Pay 38.80 €');
  await ada.pay('Cash', '1', '0');
  await ada.pay('Card');
  await ada.finish();
  expect(await takePapers(receipts, 1, 'RECEIPT')).toEqual([expect.stringMatching(/^Card +28.80$/m)]);
  await ada.press('New invoice');
  await ada.button('6').waitFor();
  await ada.press('Back');
  expect(billsAt('6')).toMatchObject([{ invoiceSum: 7.4, payments: [] }]);

  reconnect();
  office.hub.turn(true);
  await isClosed('6');
  expect(billsAt('6')).toMatchObject([{ invoiceSum: 38.8, payments: [{ paymentSum: 10 }, { paymentSum: 28.8 }] }]);
  await bruno.button('6').waitFor();
  await bruno.press('Back');
  const drawers = () => office.tables.all('shifts').flatMap(({ shift }) => (shift.isPosShift ? [shift.sale] : []));
  await vi.waitFor(() => expect(drawers().sort()).toEqual([0, 92.9]));
});

it('voids an order that was never sent without a word to the kitchen', async () => {
  await ada.press('New invoice', '7', 'Margherita');
  await ada.callManager(MANAGER);
  await ada.press('Menu', 'Void invoice', 'Yes');
  await isClosed('7');
  expect(billsAt('7')).toMatchObject([{ canceled: true }]);
  expect([...kitchen.printed, ...bar.printed]).toEqual([]);
});

it('lets a printer without paper, or without power, hold up only its own tickets', async () => {
  kitchen.setPaper(false);
  await bruno.press('New invoice', '8');
  await bruno.answer('2', 'Dinner');
  await bruno.press('Margherita', 'Cola', 'Send');
  expect(await takeOrders(bar)).toEqual(['1. Course\n1  Cola\n']);
  await bruno.press('Temp. invoice');
  await takePapers(receipts, 1, 'YOUR BILL');
  kitchen.setPaper(true);
  expect(await takeOrders(kitchen)).toEqual(['1. Course\n1  Margherita\n']);

  await kitchen.stop();
  await bruno.press('French fries', 'Espresso', 'Send');
  expect(await takeOrders(bar)).toEqual(['1. Course\n1  Espresso\n']);
  await bruno.page.getByText(/Not printed: .*Table 8.*Kitchen/).waitFor();
});

it('takes every double press for one', async () => {
  const twice = async (...names: string[]) => {
    for (const name of names) await pressTwice(ada.button(name));
  };
  await twice('New invoice', '9');
  await ada.press('Cola');
  await twice('Send', 'Pay 4.20 €', 'Back', 'Pay 4.20 €', 'Cash', 'Confirm');
  await pressTwice(ada.page.getByRole('checkbox', { name: 'Print receipt' }));
  await twice('Confirm');
  await isClosed('9');
  expect(billsAt('9')).toMatchObject([{ payments: [{ paymentSum: 4.2 }] }]);
  // What would have come twice stands in line before these.
  await ada.press('New invoice', '10', 'Espresso', 'Send', 'Temp. invoice');
  expect(await takeOrders(bar, 2)).toEqual(['1. Course\n1  Cola\n', '1. Course\n1  Espresso\n']);
  await vi.waitUntil(() => receipts.printed.map(paperText).some((text) => text.includes('YOUR BILL')));
  expect(await takePapers(receipts, 1, 'RECEIPT')).toHaveLength(1);
});

it.each([
  ['the whole bill arrived unheard', '1', 'POST Invoices/AddInvoice', 'cutAfter'],
  ['the whole bill never arrived', '2', 'POST Invoices/AddInvoice', 'silent'],
  ['the payment arrived unheard', '3', 'PUT v2/Invoices/UpdateInvoiceHeader', 'cutAfter'],
] as const)('has sold once when the power goes in the middle of sending: %s', async (_, table, request, kind) => {
  const asked = () => office.requests.filter((each) => each.request === request).length;
  await ada.press('New invoice', table, 'Espresso', 'Espresso');
  if (!request.startsWith('POST')) {
    await ada.press('Send');
    await vi.waitUntil(() => billsAt(table).length === 1);
  }
  const before = asked();
  office.disturbances.add(request, { kind }, 1);
  await ada.press('Pay 5.60 €');
  await ada.pay('Cash');
  await ada.finish();
  await vi.waitUntil(() => asked() > before);
  await ada.till.kill();

  await ada.till.start();
  await ada.till.untilOnline();
  await isClosed(table);
  await ada.till.until(({ offline }) => offline.outbox.length === 0);
  const bills = office.tables.all('bills').filter(({ header }) => header.tableId === table);
  expect(bills).toMatchObject([
    { header: { invoiceSum: 5.6, payments: [{ paymentSum: 5.6 }] }, rows: [{ quantity: 1 }, { quantity: 1 }] },
  ]);
  await ada.logIn();
});
