import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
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
  await page.keyboard.type('5551002');
  const jonas = page.getByRole('button', { name: /Jonas Berg/ });
  await jonas.waitFor();
  while (!(await jonas.evaluate((row) => row === document.activeElement))) await page.keyboard.press('Tab');
  // A scanner's Enter follows its code as fast as this one would.
  await page.keyboard.press('Space');
  await marta.button('Pay 6.30 €').waitFor();
  await page.getByRole('button', { name: /Client Jonas Berg/ }).press('Space');
  await page.getByRole('dialog', { name: 'Jonas Berg' }).getByText('5000000002').waitFor();
  await marta.press('Remove from invoice');
  await marta.button('Pay 7.00 €').waitFor();
  expect(await page.getByTestId('clientName').count()).toBe(0);
});
