import { afterAll, beforeAll, expect, it } from 'vitest';
import { waiter as texts } from '@/translations/en/waiter';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { restFinger } from './pressTwice';
import { Till } from './till';

const ADA = { id: 11, name: 'Ada Lindqvist', password: '1111', card: '1000000011' };
const MARTA = { id: 21, name: 'Marta Keller', password: '9999' };
const WRONG = { waiter: 'tyrannosaurus', manager: 'velociraptor', offline: 'brontosaurus' };

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.open(office);
  await till.bind(office, 1);
});

afterAll(async () => {
  await till?.close();
  await office.stop();
});

const button = (name: string) => till.page.getByRole('button', { name, exact: true });
const recently = (name: string) =>
  till.page.getByRole('region', { name: texts.recentlyLoggedIn }).getByRole('button', { name });
const isShown = (text: string) => till.page.getByText(text).first().waitFor();

async function type(password: string): Promise<void> {
  await till.page.keyboard.type(password);
  await till.page.keyboard.press('Enter');
}
async function leave(): Promise<void> {
  await button('Log out').click();
  await isShown(texts.allUsers);
}
const atWork = () => till.page.evaluate(() => globalThis.till.state().waiter.activeWaiter?.vxUserId);

it('lets a waiter in by name and password, typed or tapped', async () => {
  await button(ADA.name).click();
  await type(WRONG.waiter);
  await isShown(texts.loginFailed);
  for (const digit of ADA.password) await button(digit).click();
  await button('Continue').click();
  await till.until((state) => state.waiter.activeWaiter?.vxUserId === 11);
  await leave();
});

it('offers whoever was here last, after a restart too, and nobody who has lost the right', async () => {
  await till.page.evaluate(() => globalThis.till.saved());
  await till.kill();
  await till.start();
  await recently(ADA.name).click();
  await type(ADA.password);
  await till.until((state) => state.waiter.activeWaiter);
  await leave();

  office.tables.edit('users', ADA.id, { userGid: 4 });
  await till.page.evaluate(() => globalThis.till.loadData());
  await recently(ADA.name).click();
  await isShown(texts.loginNotAllowed);
  office.tables.edit('users', ADA.id, { userGid: 1 });
  await till.page.evaluate(() => globalThis.till.loadData());
});

/** As the card reader of the demo does: it frames the number with keys that nobody types, faster than a driver could. */
const swipe = (card: string): Promise<void> =>
  till.page.evaluate((number) => {
    const press = (key: string, keyCode: number, shiftKey = false) =>
      window.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, shiftKey }));
    press('Shift', 16);
    press('"', 222, true);
    for (const digit of number) press(digit, digit.charCodeAt(0));
    press('Shift', 16);
    press('}', 221, true);
    press('Enter', 13);
  }, card);

it('lets a waiter in by card', async () => {
  await swipe('4711');
  await isShown(texts.noUserWithCardFound);
  await swipe(ADA.card);
  await till.until((state) => state.waiter.activeWaiter);
  expect(await atWork()).toBe(ADA.id);
});

/** Types one wrong password first. */
async function callManager(wrong: string): Promise<void> {
  await button('Superuser').click();
  const dialog = till.page.getByRole('dialog');
  await dialog.getByRole('button', { name: MARTA.name }).click();
  await type(wrong);
  await dialog.getByText(texts.loginFailed).waitFor();
  await type(MARTA.password);
  await dialog.waitFor({ state: 'hidden' });
  expect(await till.page.evaluate(() => globalThis.till.state().waiter.superUser?.vxUserId)).toBe(MARTA.id);
}

it('lets a manager step in over the waiter and out again, in an outage too', async () => {
  for (const name of ['100 €', 'Start shift', 'Yes', 'New invoice', '5']) await button(name).click();
  const sendManagerAway = async () => {
    await button('Superuser').click();
    await till.until((state) => !state.waiter.superUser && state.waiter.activeWaiter);
    await restFinger();
  };
  await callManager(WRONG.manager);
  await sendManagerAway();
  const end = office.disturbances.add(/^/, { kind: 'cutBefore' });
  await callManager(WRONG.offline);
  await sendManagerAway();
  end();
  await button('Back').click();
});

it("a browser's back button closes what is open, and leaves the waiter at work", async () => {
  await button('New invoice').click();
  await button('5').waitFor();
  await till.page.goBack();
  await button('5').waitFor({ state: 'hidden' });
  await till.page.goBack();
  expect(await atWork()).toBe(ADA.id);
});

it('a data load leaves the waiter at work', async () => {
  await till.page.evaluate(() => globalThis.till.loadData());
  expect(await atWork()).toBe(ADA.id);
  await leave();
});

it('keeps no typed password, neither here nor at the back office', async () => {
  const kept = await till.page.evaluate(() => globalThis.till.everythingKept());
  const sent = JSON.stringify([office.tables.all('deviceLog'), office.tables.all('actionLog')]);
  // The refusals themselves are in the log, so it is the right place to look.
  expect(kept.includes('URL=login')).toBe(true);
  expect(Object.values(WRONG).filter((password) => (kept + sent).includes(password))).toEqual([]);
});
