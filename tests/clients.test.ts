import { afterAll, beforeAll, expect, it } from 'vitest';
import { unplugPrinters } from '../backoffice/demo/devices';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { restFinger } from './pressTwice';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  unplugPrinters(office);
  till = await Till.open(office);
  marta = new Waiter(till, 'Marta Keller');
  await marta.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await till?.close();
  await office?.stop();
});

it('finds a guest by a part of their phone number, by keyboard alone, and takes them off again', async () => {
  const { page } = till;
  await marta.press('New invoice', '5', 'Espresso', 'Cola', 'Menu', 'Clients');
  await expect
    .poll(() => page.getByTestId('client-search').evaluate((field) => field === document.activeElement))
    .toBe(true);
  await page.keyboard.type('5551002');
  const jonas = page.getByRole('button', { name: /Jonas Berg/ });
  await jonas.waitFor();
  while (!(await jonas.evaluate((row) => row === document.activeElement))) await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await marta.button('Pay 6.30 €').waitFor();
  // At once it would pass for the end of what a scanner reads.
  await restFinger();
  await page.getByRole('button', { name: /Client Jonas Berg/ }).press('Space');
  await page.getByRole('dialog', { name: 'Jonas Berg' }).getByText('5000000002').waitFor();
  await marta.press('Remove from invoice');
  await marta.button('Pay 7.00 €').waitFor();
  expect(await page.getByTestId('clientName').count()).toBe(0);
});

it('shows what a guest has bought before, and mails them the receipt', async () => {
  const { page } = till;
  const add = async (name: string) => {
    await marta.press('Menu', 'Clients');
    await page.getByTestId('client-search').fill(name);
    await page.getByRole('button', { name: new RegExp(name) }).click();
  };
  await marta.press('Back', 'New invoice', '6', 'Espresso');
  await add('Ines Moreau');
  await marta.press('Pay 2.52 €');
  await marta.pay('Cash');
  await marta.finish();
  // The bill that was paid has a button for a new one as well, until it is left.
  await page.getByTestId('clientName').waitFor({ state: 'hidden' });
  await marta.press('New invoice', '7', 'Cola');
  await add('Ines Moreau');
  await page.getByTestId('clientName').click();
  await page.getByRole('tab', { name: 'History' }).click();
  await page.getByRole('button', { name: /#10000/ }).click();
  await page
    .getByRole('dialog')
    .getByText(/1 .* Espresso/)
    .waitFor();
  await marta.press('Send by email');
  await page.keyboard.type('ines@mail.example');
  const mailDialog = page.getByRole('dialog', { name: 'Send invoice by email' });
  await mailDialog.getByRole('button', { name: 'Confirm' }).click();
  await expect.poll(() => office.tables.all('mails').map(({ email }) => email)).toEqual(['ines@mail.example']);
  await mailDialog.waitFor({ state: 'hidden' });
  await page.keyboard.press('Escape');
});

it('makes a new client at the counter, who is on the bill at once, and changes their phone number', async () => {
  const { page } = till;
  await marta.press('Back', 'New invoice', '8', 'Espresso', 'Menu', 'Clients', 'New client');
  await marta.press('Save');
  await page.getByText('Fill in all required fields').waitFor();
  await page.getByTestId('client-firstName').fill('Vera');
  await page.getByTestId('client-lastName').fill('Lind');
  await page.getByTestId('client-termsAccepted').click();
  await marta.press('Save');
  await page.getByRole('button', { name: /Client Vera Lind/ }).click();
  expect(await page.getByText('This invoice is being paid').count()).toBe(0);
  await marta.press('Edit');
  await page.getByTestId('client-phone').fill('040 123');
  await marta.press('Save');
  await page.getByRole('dialog').getByText('040 123').waitFor();
  expect(office.tables.all('clientCards').filter(({ lastName }) => lastName === 'Lind')).toMatchObject([
    { firstName: 'Vera', phone: '040 123', clientLoyaltyDiscounts: [{ discountId: 6 }] },
  ]);
});
