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
  await guest.locator('video').waitFor();
  await marta.press('New invoice', '5', 'Espresso', 'Cola');
  await guest.getByText('Cola').waitFor();
  expect(await guest.getByTestId('guestToPay').textContent()).toBe('Total7.00');
  await guest.reload();
  await guest.getByText('Espresso').waitFor();
  await marta.press('Back');
  await guest.getByTestId('guestToPay').waitFor({ state: 'detached' });
});
