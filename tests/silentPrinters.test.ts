/*
 * Drives one till in a phone-sized browser page against a back office started for this file, from
 * opening the day through two orders and a cash payment, then counts the print failures left on
 * screen.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

let office: RunningBackOffice;
let ada: Waiter;

/** A plain browser reaches no printer. */
beforeAll(async () => {
  office = await startBackOffice();
  ada = new Waiter(await Till.open(office), 'Ada Lindqvist');
  await ada.page.setViewportSize({ width: 390, height: 844 });
});

afterAll(async () => {
  // If the start failed halfway, either variable may still be unset, hence the optional calls.
  await ada?.till.close();
  await office?.stop();
});

it('sells on a phone while no paper comes out, and keeps each message until it is closed', async () => {
  const { page } = ada;
  const line = page.getByTestId('messageLine');
  await ada.startDay('111122223333', '100 €');
  await ada.till.skipWaiting(20_000);
  // A message has to show before anything is sold.
  await line.waitFor();
  for (const dish of ['Margherita', 'Espresso']) {
    await ada.press('New invoice', 'Continue without table', dish, 'Invoice actions', 'Send', 'Back');
  }
  await page
    .getByTestId(/^invoice:/)
    .filter({ hasText: '2.80 €' })
    .click();
  await page.getByTestId('to-pay-button').click();
  await ada.pay('Cash', '20 €');
  // 20 € less the 2.80 € of the chosen invoice leaves 17.20.
  await ada.finish('17.20');
  await ada.till.skipWaiting(20_000);
  // One message shown plus "+3" makes the four that the loop below starts from.
  await expect.poll(() => line.textContent()).toMatch(/^Not printed: .*\+3$/);

  const close = (await ada.openMessages()).getByRole('button', { name: 'Close' });
  for (let left = 4; left > 0; left -= 1) {
    // count() doesn't wait, so a closed message must be gone by the next round.
    expect(await close.count()).toBe(left);
    await close.last().click();
  }
  await line.waitFor({ state: 'hidden' });
  await ada.button('New invoice').waitFor();
});
