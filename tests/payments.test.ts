import { afterAll, beforeAll, expect, it } from 'vitest';
import { productNamed } from '../backoffice/demo/catalog';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import type { Sale } from './page/sell';
import { pressTwice } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

const CASH = 'paymentType-1';
const PHONE = { width: 390, height: 844 };
const DESKTOP = { width: 1600, height: 900 };

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.open(office);
  await new Waiter(till, 'Ada Lindqvist').startDay('111122223333', '100 €');
  // On a phone it lies over a part of the first way to pay.
  await till.page.getByText('Shift started').waitFor({ state: 'hidden' });
});

afterAll(async () => {
  await till?.close();
  await office.stop();
});

const find = (testId: string) => till.page.getByTestId(testId);

/** Opens a bill with this sale on it, and its payment. */
async function payFor(price: number, sold: Partial<Sale> = {}): Promise<number> {
  const sale = { productId: productNamed('Americano').productId, price, ...sold };
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await find(`invoice:${invoiceNo}`).click();
  await find('to-pay-button').click();
  return invoiceNo;
}

const billAtOffice = (invoiceNo: number) => office.tables.get('bills', invoiceNo)?.header;

/** Receipts on their way to the printer. */
const receiptsOf = (invoiceNo: number) =>
  till.page.evaluate(
    (text) => globalThis.till.state().printers.jobs.filter(({ params }) => params.name?.includes(text)).length,
    `${invoiceNo}`,
  );

it.each([
  ['a phone', PHONE],
  ['a desktop', DESKTOP],
])('every press twice on %s: one payment, one bill, one receipt', async (_, size) => {
  await till.page.setViewportSize(size);
  // In coins 12.50, and nobody owes the 2 cents between.
  const invoiceNo = await payFor(12.48);
  await pressTwice(find(CASH));
  await pressTwice(find('pinPadCurrencyBtn20'));
  await expect.poll(() => find('toPayBack').textContent()).toContain('27.50');
  await pressTwice(find('confirm'));
  await expect.poll(() => find('changeToGive').textContent()).toContain('27.50');
  expect(await find('close-invoice-button').textContent()).toContain('12.48');
  await pressTwice(till.page.getByRole('checkbox', { name: 'Print receipt' }));
  await pressTwice(find('modal-confirm-button'));
  await expect.poll(() => billAtOffice(invoiceNo)?.closed).toBeTruthy();
  expect(billAtOffice(invoiceNo)?.payments).toMatchObject([{ paymentSum: 12.5, cashIn: 40, cashOut: 27.5 }]);
  expect(await receiptsOf(invoiceNo)).toBe(1);
  expect(await till.page.getByRole('dialog').count()).toBe(0);
});

it('takes part in cash, and back again, and the rest by card', async () => {
  await till.page.setViewportSize(DESKTOP);
  const invoiceNo = await payFor(50);
  await find(CASH).click();
  await find('pinPadCurrencyBtn20').click();
  await find('confirm').click();
  await expect.poll(() => find('labels.payment.toPay-sum').textContent()).toContain('30.00');
  await till.page.getByRole('button', { name: 'Reverse payment' }).click();
  await till.page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await expect.poll(() => find('labels.payment.total-sum').textContent()).toContain('50.00');
  await find('paymentType-4').click();
  await find('confirm').click();
  await find('modal-confirm-button').click();
  await expect.poll(() => billAtOffice(invoiceNo)?.closed).toBeTruthy();
  expect(billAtOffice(invoiceNo)?.payments).toMatchObject([{ paymentType: 4, paymentSum: 50 }]);
  expect(till.errors).toEqual([]);
});

it('mails the bill, once it knows where to', async () => {
  const invoiceNo = await payFor(5);
  await find('paymentType-4').click();
  await find('confirm').click();
  await till.page.getByRole('checkbox', { name: 'Send by email' }).click();
  const confirm = till.page.getByRole('dialog').getByRole('button', { name: 'Confirm' });
  expect(await confirm.isDisabled()).toBe(true);
  await till.page.keyboard.type('guest@example.com');
  await confirm.click();
  const mail = { invoiceId: invoiceNo, email: 'guest@example.com' };
  await expect.poll(() => office.tables.all('mails')).toEqual([mail]);
});

it('hands out the codes that a bill has earned', async () => {
  const { productId } = productNamed('Cappuccino');
  const invoiceNo = await payFor(4, { productId, quantity: 7 });
  await find('paymentType-4').click();
  await find('confirm').click();
  await find('modal-confirm-button').click();
  await expect.poll(() => billAtOffice(invoiceNo)?.closed).toBeTruthy();
  expect(billAtOffice(invoiceNo)?.generatedDiscountCodes).toHaveLength(2);
});
