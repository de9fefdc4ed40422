import { afterAll, beforeAll, expect, it } from 'vitest';
import { plugIn, plugInCardTerminal } from '../backoffice/demo/cardTerminal';
import { productNamed } from '../backoffice/demo/catalog';
import { connectTerminalCloud } from '../backoffice/demo/otherTerminals';
import { letGuestsPayByPhone } from '../backoffice/demo/phonePayments';
import type { LinkTerminal } from '../backoffice/linkTerminal';
import { PAIRED_TILL, PAIRING_CODE, startLinkTerminal } from '../backoffice/linkTerminal';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { terminalCloud } from '../backoffice/terminalCloud';
import { Till } from './till';
import { Waiter } from './waiter';

const BAR = 1;
const CARD = 2;
const PHONE = 102;
const TAP_TO_PAY = 982;
/** They were set up for a handheld that was this till before. */
const onHandhelds = [
  { model: 81, title: 'Ziina tap to pay' },
  { model: 82, title: 'Adyen tap to pay' },
  { model: 83, title: 'Adyen NYC1 card reader' },
  { model: 55, title: 'Ashburn terminal' },
  { model: 65, title: 'Ingenico DX8000' },
  { model: 66, title: 'Ingenico DX8000 printer' },
  { model: 67, title: 'Topwise terminal' },
];
/** The port of such terminals is always the same. */
const IP = '127.0.74.1';

let office: RunningBackOffice;
let terminal: LinkTerminal;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  plugInCardTerminal(office, undefined, []);
  connectTerminalCloud(office);
  letGuestsPayByPhone(office, 2000);
  for (const { model } of onHandhelds) plugIn(office, BAR, model, { port: 'SDK', ip: 'handheld-1' });
  terminal = await startLinkTerminal({ ip: IP });
  till = await Till.openInHost(office);
  marta = new Waiter(till, 'Marta Keller');
  await till.bind(office, BAR);
  await till.logIn('Marta');
});

afterAll(async () => {
  await till?.close();
  await terminal?.stop();
  await office?.stop();
});

const find = (testId: string) => till.page.getByTestId(testId);
const atOffice = (invoiceNo: number) => office.tables.get('bills', invoiceNo)?.header;

async function openDevices(): Promise<void> {
  await till.page.getByText('Actions', { exact: true }).click();
  await till.page.getByText('Settings', { exact: true }).click();
  await till.page.getByRole('tab', { name: 'Devices' }).click();
}

/** Opens a bill, and its payment in that way. */
async function pay(price: number, way: number): Promise<number> {
  const sale = { productId: productNamed('Americano').productId, price };
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await find(`invoice:${invoiceNo}`).click();
  await find('to-pay-button').click();
  await find(`paymentType-${way}`).click();
  return invoiceNo;
}

it('takes cards on a terminal that hangs on its maker’s cloud, also when the answer is lost', async () => {
  await openDevices();
  await marta.press('Add device', 'Card terminal', 'Next', 'Adyen terminal', 'Next');
  await find('connectedTerminal').click();
  await till.page.getByText('V400m - 347069334').click();
  await marta.press('Test connection');
  await till.page.getByText('The connection works').waitFor();
  await marta.press('Confirm');
  await till.page.getByText('Device added').waitFor();
  await marta.press('Back', '100 €', 'Start shift', 'Yes');
  terminalCloud(office.tables).courses.push({ takes: 3000, answerLost: true });
  const invoiceNo = await pay(12.5, CARD);
  await find('confirm').click();
  await till.page.getByText('Continue payment').waitFor();
  await find('modal-confirm-button').click();
  await expect.poll(() => atOffice(invoiceNo)?.closed).toBeTruthy();
  expect(atOffice(invoiceNo)?.payments).toMatchObject([{ paymentType: 2, paymentSum: 12.5, paymentDevice: 71 }]);
});

it('pairs with a terminal on the shop’s network, and charges cards there', async () => {
  await openDevices();
  await till.page.getByText('Adyen terminal').click();
  await marta.press('Delete');
  await marta.press('Confirm', 'Add device', 'Card terminal', 'Next', 'Paynt PAX terminal', 'Next');
  await find('terminalIp').fill(IP.replaceAll('.', ','));
  await find('serialNumber').fill(PAIRED_TILL.serialNumber);
  await find('pairingCode').fill(PAIRING_CODE);
  await find('pairTerminal').click();
  await till.page.getByText('Terminal paired').waitFor();
  await marta.press('Confirm');
  await till.page.getByText('Device added').waitFor();
  await marta.press('Back');
  const invoiceNo = await pay(7.2, CARD);
  await find('confirm').click();
  await find('modal-confirm-button').click();
  await expect.poll(() => atOffice(invoiceNo)?.closed).toBeTruthy();
  expect(atOffice(invoiceNo)?.payments).toMatchObject([{ paymentSum: 7.2, paymentDevice: 73 }]);
});

it('shows a code that the guest pays on a phone, and ends the bill when the money is there', async () => {
  const invoiceNo = await pay(3.5, PHONE);
  await find('confirm').click();
  await find('paymentLink').waitFor();
  await find('modal-confirm-button').click();
  await expect.poll(() => atOffice(invoiceNo)?.closed).toBeTruthy();
  expect(atOffice(invoiceNo)?.payments).toMatchObject([{ paymentType: PHONE, paymentSum: 3.5 }]);
  // The browser tells of the answer that was lost.
  expect(till.errors).toEqual([expect.stringContaining('500')]);
});

it('offers no payment that only a handheld can take, and says so where the devices are set up', async () => {
  await openDevices();
  for (const { title } of onHandhelds) {
    await till.page.getByText(title, { exact: true }).click();
    await expect.poll(() => find('standing').last().textContent()).toMatch(/cannot be used/);
    await till.page.getByText(title, { exact: true }).click();
  }
  await marta.press('Back');
  await pay(2, CARD);
  await find(`paymentType-${TAP_TO_PAY}`).waitFor({ state: 'detached' });
});
