import type { Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { unplugPrinters } from '../backoffice/demo/devices';
import { cardNow } from '../backoffice/purses';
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
  // Companies are looked up where their register is at home.
  office.tables.edit('configuration', 'POS/nationallang/0', { textValue: 'EST' });
  till = await Till.open(office);
  marta = new Waiter(till, 'Marta Keller');
  await marta.startDay('111122223333', '100 €');
  await marta.press('New invoice', '5', 'Espresso', 'Cappuccino');
  await till.untilOnline();
});

afterAll(async () => {
  await till?.close();
  await office?.stop();
});

it('finds one guest among 100,000 on a slow line, whichever answer comes last', async () => {
  const { tables, disturbances } = office;
  const ines = tables.all('clientCards').find(({ firstName }) => firstName === 'Ines');
  if (!ines) throw new Error('Ines is gone');
  for (let clientCardId = 1000; clientCardId < 101_000; clientCardId += 1) {
    const names = { firstName: 'Guest', lastName: `No${clientCardId}`, card: `C${clientCardId}` };
    tables.put('clientCards', clientCardId, { ...ines, ...names, clientCardId });
  }
  await marta.press('Menu', 'Clients');
  const search = till.page.getByTestId('client-search');
  const found = till.page.getByTestId('found-client');
  disturbances.add('GET ClientCards/PagedClientCard', { kind: 'late', milliseconds: 1500 }, 1);
  const asked = till.page.waitForRequest(/PagedClientCard.*no777/);
  await search.fill('no777');
  await asked;
  const lateAnswer = till.page.waitForEvent('requestfailed', {
    predicate: (request) => request.url().includes('no777'),
  });
  await search.fill('no77777');
  await lateAnswer;
  await expect.poll(() => found.allTextContents()).toEqual([expect.stringContaining('No77777')]);
  disturbances.add('GET ClientCards/PagedClientCard', { kind: 'refuse', status: 503 }, 1);
  await search.fill('no88888');
  await marta.press('Try again');
  await expect.poll(() => found.allTextContents()).toEqual([expect.stringContaining('No88888')]);
  for (let id = 1000; id < 101_000; id += 1) tables.remove('clientCards', id);
});

it('takes a new company from the business register in five presses, and makes it once though the answer is lost', async () => {
  const { page } = till;
  const loseAnswer = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await page.route(/TransferClients$/, loseAnswer, { times: 1 });
  await marta.press('New client', 'Business client', 'Search business register');
  await page.keyboard.type('kajakas');
  await page.getByTestId('registered-company').click();
  await marta.press('Save');
  await page.getByText('The client could not be created').waitFor();
  await restFinger();
  await marta.press('Save');
  await page.getByRole('button', { name: /Client Kuldne Kajakas/ }).waitFor();
  const made = office.tables.all('businessClients').filter(({ address }) => address);
  expect(made).toMatchObject([{ transferClientName: 'Kuldne Kajakas OÜ', transferClientVatRegNo: 'EE102000101' }]);
});

it('pays a coffee with points, by keyboard alone, and earns points only on what she pays in money', async () => {
  const { page } = till;
  const KATRI = 3;
  office.tables.edit('clientCards', KATRI, { bonusBalance: 2.1 });
  await page.getByTestId('clientName').click();
  await marta.press('Remove from invoice', 'Menu', 'Clients');
  await page.getByTestId('client-search').fill('Katri');
  await page.getByRole('button', { name: /Katri Salo/ }).click();
  await marta.press('Pay 7.00 €');
  const { keyboard } = page;
  const goTo = async (role: 'button' | 'checkbox', name: RegExp) => {
    const target = page.getByRole(role, { name });
    await target.waitFor();
    for (let keys = 0; keys < 40; keys += 1) {
      if (await target.evaluate((element) => element === document.activeElement)) return;
      await keyboard.press('Tab');
    }
    throw new Error(`Tab doesn't lead to ${name}`);
  };
  await goTo('button', /^Bonus points$/);
  await keyboard.press('Space');
  await goTo('checkbox', /^Espresso/);
  await keyboard.press('Space');
  expect(await page.getByRole('checkbox', { name: /^Cappuccino/ }).isDisabled()).toBe(true);
  await goTo('button', /^Confirm$/);
  await keyboard.press('Space');
  await expect.poll(() => page.getByTestId('labels.payment.total-sum').textContent()).toContain('4.20');
  // Half of the cappuccino is paid with what she has collected, and earns nothing.
  await marta.pay('Bonus money');
  await marta.pay('Cash');
  await marta.finish();
  await expect
    .poll(() => office.tables.all('bills').map(({ header }) => [!!header.closed, header.paid]))
    .toEqual([[true, 2.1]]);
  const card = office.tables.get('clientCards', KATRI);
  // A cappuccino earns 10 points.
  expect(card && cardNow(office.tables, card)).toMatchObject({ bonusPointsBalance: 70 - 40 + 5, bonusBalance: 0.06 });
});
