import { afterAll, beforeAll, expect, it } from 'vitest';
import type { CardTerminal } from '../backoffice/cardTerminal';
import { startCardTerminal } from '../backoffice/cardTerminal';
import { plugInCardTerminal } from '../backoffice/demo/cardTerminal';
import { productNamed } from '../backoffice/demo/catalog';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { pressTwice } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

const CARD = 'paymentType-2';

let office: RunningBackOffice;
let terminal: CardTerminal;
let till: Till;
let ada: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  terminal = await startCardTerminal({ pieces: 7 });
  plugInCardTerminal(office, terminal.port);
  till = await Till.openInHost(office);
  ada = new Waiter(till, 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await till?.close();
  await terminal?.stop();
  await office?.stop();
});

const find = (testId: string) => till.page.getByTestId(testId);
const atOffice = (invoiceNo: number) => office.tables.get('bills', invoiceNo)?.header;
const sums = () => terminal.transactions.map(({ amount }) => amount);

/** Opens a bill, and its payment by card. */
async function payByCard(price: number): Promise<number> {
  const sale = { productId: productNamed('Americano').productId, price };
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await find(`invoice:${invoiceNo}`).click();
  await find('to-pay-button').click();
  await find(CARD).click();
  return invoiceNo;
}

it('charges a card once for a double press, and gives the money back long after', async () => {
  const invoiceNo = await payByCard(12.5);
  await pressTwice(find('confirm'));
  await find('modal-confirm-button').click();
  await expect.poll(() => atOffice(invoiceNo)?.closed).toBeTruthy();
  expect(atOffice(invoiceNo)?.payments).toMatchObject([{ paymentType: 2, paymentSum: 12.5, stan: '100' }]);
  await ada.press('Actions');
  await till.page.getByText('Card terminal', { exact: true }).click();
  await ada.press('Reverse card payment');
  const dialog = till.page.getByRole('dialog');
  await dialog.getByRole('textbox').fill(`${invoiceNo}`);
  await find('searchBtn').click();
  await dialog.getByText('Card 12.50').click();
  await pressTwice(dialog.getByRole('button', { name: 'Confirm' }));
  await expect.poll(() => atOffice(invoiceNo)?.payments.map(({ paymentSum }) => paymentSum)).toEqual([12.5, -12.5]);
  expect(sums()).toEqual([1250, -1250]);
  await ada.press('Back');
});

it('finds the payment again after a power cut in the middle of it', async () => {
  const invoiceNo = await payByCard(20);
  terminal.courses.push({ takes: 1000 });
  const begun = () => terminal.asked.filter((each) => each === 'Transaction').length;
  const before = begun();
  await find('confirm').click();
  await expect.poll(begun).toBe(before + 1);
  await till.kill();
  await expect.poll(sums).toEqual([1250, -1250, 2000]);
  await till.start();
  await till.untilOnline();
  await expect.poll(() => atOffice(invoiceNo)?.payments).toMatchObject([{ paymentSum: 20, stan: '102' }]);
  expect(till.errors).toEqual([]);
});
