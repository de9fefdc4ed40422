import { afterAll, beforeAll, expect, it } from 'vitest';
import { productNamed } from '../backoffice/demo/catalog';
import { printOn } from '../backoffice/demo/devices';
import type { Printer } from '../backoffice/printer';
import { startPrinter } from '../backoffice/printer';
import { scan } from '../backoffice/scanner';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let printer: Printer;
let till: Till;
let ada: Waiter;

beforeAll(async () => {
  printer = await startPrinter();
  office = await startBackOffice();
  printOn(office, { receipts: printer.port });
  const data = { moduleActive: true, posOnboardingStatus: 'onboarded', certExpirationUtc: null };
  office.tables.edit('fixedAnswers', 'Zatca/Status', { data });
  till = await Till.openInHost(office);
  ada = new Waiter(till, 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
  await till.untilOnline();
});

afterAll(async () => {
  await till?.close();
  await office?.stop();
  await printer?.stop();
});

const find = (testId: string) => till.page.getByTestId(testId);

/** The fields of a signed code, as the tax office's app shows them. */
function fieldsOf(code = ''): string[] {
  const bytes = Buffer.from(code, 'base64');
  const fields: string[] = [];
  for (let at = 0; at < bytes.length; at += 2 + (bytes[at + 1] ?? 0)) {
    fields.push(bytes.toString('utf8', at + 2, at + 2 + (bytes[at + 1] ?? 0)));
  }
  return fields;
}

const sale = { productId: productNamed('Americano').productId, price: 23 };
const signed = (invoiceNo: number) => office.tables.get('signedBills', invoiceNo);
const closed = (invoiceNo: number) => office.tables.get('bills', invoiceNo)?.header.closed;

async function sellForCash(): Promise<number> {
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await find(`invoice:${invoiceNo}`).click();
  await find('to-pay-button').click();
  await ada.pay('Cash');
  return invoiceNo;
}

it('has a sale signed once, though no answer came and the till died; a scanner reads on the paper what was sold', async () => {
  const heal = office.disturbances.add('POST Zatca/SubmitInvoice', { kind: 'cutAfter' });
  const invoiceNo = await sellForCash();
  await ada.button('Try again').waitFor();
  const first = signed(invoiceNo);
  await till.kill();
  heal();
  await till.start();
  await till.untilOnline();
  // Nobody has to ask again: the till does so by itself.
  await expect.poll(() => closed(invoiceNo)).toBe(first?.closed);
  expect(signed(invoiceNo)).toEqual(first);
  await ada.logIn();
  await openPage('Invoice history');
  await ada.press('Print last receipt');
  const codes = () => printer.printed.flatMap((paper) => scan(paper, 384));
  await expect.poll(codes).toEqual([first?.qrCode]);
  expect(fieldsOf(codes()[0]).slice(2, 4)).toEqual([first?.closed, '23.00']);
  await ada.press('Back');
});

it('puts nothing more on a bill that may have been signed, and ends it as it was then', async () => {
  const heal = office.disturbances.add('POST Zatca/SubmitInvoice', { kind: 'late', milliseconds: 600_000 });
  const invoiceNo = await sellForCash();
  await expect.poll(() => signed(invoiceNo)).toBeTruthy();
  const first = signed(invoiceNo);
  await till.page.evaluate(() => globalThis.till.skipWaiting(61_000));
  await ada.button('Try again').waitFor();
  await answerDialog('Close');
  await find(`invoice:${invoiceNo}`).click();
  await ada.press('Espresso');
  await till.page.getByText('This invoice has been paid and cannot be changed').waitFor();
  await ada.press('Back');
  heal();
  const closedLater = async () => {
    await till.page.evaluate(() => globalThis.till.skipWaiting(61_000));
    return closed(invoiceNo);
  };
  await expect.poll(closedLater).toBe(first?.closed);
});

async function openPage(name: string): Promise<void> {
  await ada.press('Actions');
  await till.page.getByText(name, { exact: true }).click();
}
const answerDialog = (name: string) =>
  till.page.getByRole('dialog').getByRole('button', { name, exact: true }).last().click();

it('never writes products off twice without a warning', async () => {
  const warning = till.page.getByRole('dialog').getByText(/^These products may be written off already/);
  await openPage('Write-off');
  await ada.press('Add row');
  await find('writeOffSearch').fill('ameri');
  await till.page.getByRole('dialog').getByText('Americano').click();
  await ada.press('Save', 'Confirm');
  // Booked at once, but its answer hangs until nobody waits for it any more.
  office.disturbances.add('POST Stores/WriteOff', { kind: 'late', milliseconds: 60_000 }, 1);
  await answerDialog('Confirm');
  await expect.poll(() => office.tables.all('writeOffs')).toHaveLength(1);
  await till.page.evaluate(() => globalThis.till.skipWaiting(60_000));
  await warning.waitFor();
  await answerDialog('Close');
  await ada.press('Confirm');
  await warning.waitFor();
  await answerDialog('Cancel');

  await ada.press('Back');
  await openPage('Write-off');
  await warning.waitFor();
  await ada.press('Continue', 'Confirm');
  expect(office.tables.all('writeOffs')).toHaveLength(1);

  // When the line breaks before the answer, the browser sends the same once more, and hears of a success.
  office.disturbances.add('POST Stores/WriteOff', { kind: 'cutAfter' }, 1);
  await answerDialog('Confirm');
  await till.page
    .getByRole('dialog')
    .getByText(/already|twice/)
    .waitFor();
  await find('modal-confirm-button').click();
});

it('stays paused whatever comes late, and logs out only who has paused it', async () => {
  // The list was written before the pause, and arrives after it.
  office.disturbances.add('GET v2/Cashpoint/Status', { kind: 'late', milliseconds: 1000 }, 1);
  await openPage('POS pause');
  const reconnect = office.disturbances.add('POST v2/Cashpoint/Status', { kind: 'silent' });
  await till.page.getByRole('checkbox').first().click();
  await find('pausePos').click();
  await ada.press('Continue');
  const marta = new Waiter(till, 'Marta Keller');
  await marta.logIn();
  await till.page.evaluate(() => globalThis.till.skipWaiting(20_000));
  await till.page.getByText(/^The pause could not be changed/).waitFor();
  await marta.press('No', 'Yes');
  reconnect();
  await till.page.evaluate(() => globalThis.till.saved());
  await till.page.reload();
  await marta.logIn();
  await marta.press('No');
  expect(await marta.button('New invoice').isDisabled()).toBe(true);
  await expect.poll(() => office.tables.get('cashpoints', 1)?.posPaused).toBe(true);
});
