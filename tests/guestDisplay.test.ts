import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.openInHost(office);
  marta = new Waiter(till, 'Marta Keller');
  await marta.startDay('111122223333', '100 €');
});

afterAll(async () => {
  await till?.close();
  await office?.stop();
});

const guestPage = (): Promise<Page> =>
  vi.waitUntil(
    () =>
      till.page
        .context()
        .pages()
        .find((page) => page.url().includes('secondaryDisplay')),
    { timeout: 30_000 },
  );

it('shows the guest what is sold, also after its page was lost in mid-sale', async () => {
  const guest = await guestPage();
  await marta.press('New invoice', '5', 'Espresso', 'Cola');
  await guest.getByText('Cola').waitFor();
  expect(await guest.getByTestId('guestToPay').textContent()).toBe('Total7.00');
  await guest.reload();
  await guest.getByText('Espresso').waitFor();
  await marta.press('Back');
  await guest.getByTestId('guestToPay').waitFor({ state: 'detached' });
});

it('shows a new picture that has the name of the old one', async () => {
  const guest = await guestPage();
  const widthOfPicture = () => guest.locator('img').evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(widthOfPicture).toBeGreaterThan(7);
  const [poster] = office.tables.all('advertisements');
  if (!poster) throw new Error('The restaurant has nothing to show');
  const fileData = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="7" height="9"/>').toString('base64');
  office.tables.put('advertisements', 2, { ...poster, relation: 2, fileData });
  await till.page.evaluate(() => globalThis.till.loadData());
  await expect.poll(widthOfPicture).toBe(7);
});
