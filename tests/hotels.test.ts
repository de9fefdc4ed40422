import { afterAll, beforeAll, expect, it } from 'vitest';
import { productNamed } from '../backoffice/demo/catalog';
import { guestsOfRoom, openHotel } from '../backoffice/demo/hotel';
import type { Hotel } from '../backoffice/hotel';
import { startHotel } from '../backoffice/hotel';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { pressTwice } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

const ROOM = 'paymentType-7';

let office: RunningBackOffice;
let hotel: Hotel;
let bar: Till;
let terrace: Till;
let ada: Waiter;
let outside: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  hotel = await startHotel({ guestsOf: guestsOfRoom });
  openHotel(office, hotel.port);
  bar = await Till.openInHost(office);
  ada = new Waiter(bar, 'Ada Lindqvist');
  await ada.startDay('111122223333', '100 €');
  terrace = await Till.open(office);
  outside = new Waiter(terrace, 'Ada Lindqvist');
  await outside.startDay('222233334444', '100 €');
});

afterAll(async () => {
  await bar?.close();
  await terrace?.close();
  await hotel?.stop();
  await office?.stop();
});

const atOffice = (invoiceNo: number) => office.tables.get('bills', invoiceNo)?.header;
const paid = (invoiceNo: number) =>
  atOffice(invoiceNo)?.payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]);
const charged = (cents: number) => hotel.postings.filter((posting) => posting.cents === cents).length;

/** Opens a bill of that price. */
async function openBill({ page }: Till, price: number): Promise<number> {
  const sale = { productId: productNamed('Americano').productId, price };
  const invoiceNo = await page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await page.getByTestId(`invoice:${invoiceNo}`).click();
  return invoiceNo;
}

/** Finds the guests of a room, and has the second one pay. */
async function chargeRoom({ page }: Till): Promise<void> {
  await page.getByTestId('to-pay-button').click();
  await page.getByTestId(ROOM).click();
  await page.getByTestId('roomNumber').fill('101');
  await page.getByTestId('roomNumber').press('Enter');
  await page.getByText('Otto Holm').click();
  await page.getByTestId('confirm').click();
}

/** Out of the payment, and off the bill. */
async function leave({ page }: Waiter): Promise<void> {
  const back = page.getByRole('button', { name: 'Back' });
  await back.last().click();
  await page.getByRole('dialog').waitFor({ state: 'hidden' });
  // A second press at the same place would count for the first.
  await page.waitForTimeout(300);
  await back.click();
  await page.getByTestId('to-pay-button').waitFor({ state: 'hidden' });
}

it('charges a room once though the hotel hung up and the power went, and leaves the drink that came after to be paid', async () => {
  const invoiceNo = await openBill(bar, 20);
  hotel.courses.push({ answerLost: true });
  await chargeRoom(bar);
  await bar.page.getByTestId('openCharge').waitFor();
  await bar.kill();
  await bar.start();
  await bar.untilOnline();
  await ada.logIn();
  await bar.page.getByTestId(`invoice:${invoiceNo}`).click();
  await ada.press('Cola');
  await bar.page.getByTestId('to-pay-button').click();
  await expect.poll(() => bar.page.getByTestId('paymentType-1').isDisabled()).toBe(true);
  await bar.page.getByText('Charging 20.00 € to room 101 (Otto Holm)').waitFor();
  await pressTwice(bar.page.getByTestId('confirm'));
  await expect.poll(() => paid(invoiceNo)).toEqual([[7, 20]]);
  expect(charged(2000)).toBe(1);
  expect(atOffice(invoiceNo)?.closed).toBeNull();
  await leave(ada);
  expect(bar.errors).toEqual([]);
});

it('has both payments on a bill that was paid in cash at another till meanwhile, and says what to give back', async () => {
  const { page } = terrace;
  const invoiceNo = await openBill(bar, 30);
  hotel.courses.push({ answerLost: true });
  await chargeRoom(bar);
  await bar.page.getByTestId('openCharge').waitFor();
  await leave(ada);

  await page.getByTestId(`invoice:${invoiceNo}`).click();
  await page.getByTestId('to-pay-button').click();
  await page.getByTestId('paymentType-1').click();
  await page.getByTestId('pinPadCurrencyBtn10').click();
  await page.getByTestId('confirm').click();
  await expect.poll(() => paid(invoiceNo)).toEqual([[1, 10]]);
  await leave(outside);

  await bar.page.getByTestId(`invoice:${invoiceNo}`).click();
  await bar.page.getByTestId('to-pay-button').click();
  await bar.page.getByTestId('confirm').click();
  // The till may show a newer one first, as it finds no printer.
  const messages = () => bar.page.evaluate(() => globalThis.till.state().toaster.toasts.map(({ message }) => message));
  await expect.poll(messages).toContainEqual(expect.stringMatching(/Give back 10.00: room 101 was charged 30.00/));
  await bar.page.getByTestId('modal-confirm-button').click();
  await expect
    .poll(() => paid(invoiceNo))
    .toEqual([
      [1, 10],
      [7, 30],
    ]);
  expect(charged(3000)).toBe(1);
});

const byMews = async () => {
  const { page } = terrace;
  await page.getByTestId('mewsSearch').fill('otto');
  await page.getByTestId('mewsGuest-g2').click();
};
const byOpera = async () => {
  const { page } = terrace;
  await page.getByTestId('operaRoom').fill('101');
  await page.getByTestId('reservation-g2').click();
};

it.each([
  ['mews', byMews, 'POST Mews/Orders'],
  ['opera', byOpera, 'POST v2/Opera/Charge'],
] as const)(
  'by %s: refused, then stored and never answered, and every press twice',
  async (system, choose, request) => {
    const { page } = terrace;
    office.tables.put('hotelSystems', 2, { cashpointId: 2, system });
    await page.evaluate(() => globalThis.till.loadData());
    const invoiceNo = await openBill(terrace, 20);
    await outside.answer('2', 'Dinner');
    await page.getByTestId('to-pay-button').click();
    await page.getByTestId(ROOM).click();
    await choose();
    office.disturbances.add(request, { kind: 'refuse', status: 400 }, 1);
    await page.getByTestId('confirm').click();
    await page.getByTestId('roomChargeFailure').waitFor();
    expect(paid(invoiceNo)).toEqual([]);
    office.disturbances.add(request, { kind: 'cutAfter' }, 1);
    await pressTwice(page.getByTestId('confirm'));
    await pressTwice(page.getByTestId('modal-confirm-button'));
    await expect.poll(() => atOffice(invoiceNo)?.closed).toBeTruthy();
    expect(paid(invoiceNo)).toEqual([[7, 22]]);
    expect(office.tables.all('roomCharges').filter((charge) => charge.invoiceNo === invoiceNo)).toHaveLength(1);
  },
);
