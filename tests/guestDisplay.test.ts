import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { productNamed } from '../backoffice/demo/catalog';
import { letGuestsPayByPhone } from '../backoffice/demo/phonePayments';
import { scanFromAfar } from '../backoffice/scanner';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  letGuestsPayByPhone(office, Number.POSITIVE_INFINITY);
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

it('shows a new picture that has the name of the old one, and plays a film', async () => {
  const guest = await guestPage();
  const widthOfPicture = () => guest.locator('img').evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(widthOfPicture).toBeGreaterThan(7);
  const [poster] = office.tables.all('advertisements');
  if (!poster) throw new Error('The restaurant has nothing to show');
  const advertise = async (relation: number, medium: { fileData: string; fileName?: string; type?: number }) => {
    office.tables.put('advertisements', relation, { ...poster, relation, ...medium });
    await till.page.evaluate(() => globalThis.till.loadData());
  };
  const small = '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="9"/>';
  await advertise(2, { fileData: Buffer.from(small).toString('base64') });
  await expect.poll(widthOfPicture).toBe(7);

  const film = await readFile('src/features/guestDisplay/screens/defaultFilm.webm', 'base64');
  await advertise(3, { fileData: film, fileName: 'evening.webm', type: 2 });
  const player = guest.locator('video[src*="evening.webm"]');
  await expect.poll(() => player.evaluate(({ currentTime }: HTMLVideoElement) => currentTime)).toBeGreaterThan(0);
});

it('tells a guest who has paid in coins that nothing is left', async () => {
  const guest = await guestPage();
  const toPay = () => guest.getByTestId('guestToPay').textContent();
  const sale = { productId: productNamed('Americano').productId, price: 12.48 };
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await till.page.getByTestId(`invoice:${invoiceNo}`).click();
  await till.page.getByTestId('to-pay-button').click();
  await expect.poll(toPay).toBe('Total12.48');
  await till.page.getByTestId('paymentType-1').click();
  await till.page.getByTestId('confirm').click();
  await expect.poll(toPay).toBe('To pay0.00');
  await till.page.getByTestId('modal-confirm-button').click();
  await guest.getByTestId('guestToPay').waitFor({ state: 'detached' });
});

it('shows a payment code that a guest can scan from a metre away', async () => {
  const guest = await guestPage();
  const sale = { productId: productNamed('Americano').productId, price: 12.48 };
  const invoiceNo = await till.page.evaluate((sale) => globalThis.till.sell(sale), sale);
  await till.page.getByTestId(`invoice:${invoiceNo}`).click();
  await till.page.getByTestId('to-pay-button').click();
  // Without the back office there is no link to pay by. While the till fetches the bills again, nobody can confirm.
  await till.untilOnline();
  await till.until(({ offline }) => offline.outbox.length === 0);
  await marta.pay('Phone');
  await guest.getByText('Scan').waitFor();
  await vi.waitFor(async () =>
    expect(scanFromAfar(await guest.screenshot())).toBe(`https://pay.example/${invoiceNo}/1`),
  );
});

it('closes the display while it is still opening, and says nothing of it at the counter', async () => {
  await till.page.evaluate(async () => {
    const display = window.hostApi?.secondaryDisplay;
    const [screen] = (await display?.getSecondaryScreens()) ?? [];
    for (const wait of [0, 20, 40]) {
      await display?.openWindow(screen?.id ?? '');
      await new Promise((resolve) => setTimeout(resolve, wait));
      await display?.closeWindow();
    }
  });
  const pages = () => till.page.context().pages();
  await expect.poll(() => pages().some((page) => page.url().includes('secondaryDisplay'))).toBe(false);
  expect(await till.page.getByRole('dialog').count()).toBe(0);
});
