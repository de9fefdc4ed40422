import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

/** A word of each dictionary but the English one, which is part of the page. */
const FRANCE = { et: 'Prantsusmaa', ru: 'Франция', fi: 'Ranska', lv: 'Francija', ar: 'فرنسا' };

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.open(office);
});

afterAll(async () => {
  await till?.close();
  await office.stop();
});

async function listFetched(): Promise<string[]> {
  const scripts = await till.page.evaluate(() => {
    const files = performance.getEntriesByType('resource').map(({ name }) => name);
    return Promise.all(files.filter((name) => name.endsWith('.js')).map(async (name) => (await fetch(name)).text()));
  });
  expect(scripts.length).toBeGreaterThan(0);
  return Object.entries(FRANCE).flatMap(([language, word]) => (scripts.join().includes(word) ? [language] : []));
}

it('fetches the texts of a language only when it is spoken, and starts with those of the last one', async () => {
  expect(await listFetched()).toEqual([]);

  await till.page.getByText('FIN', { exact: true }).click();
  await expect.poll(listFetched).toEqual(['fi']);

  await till.page.evaluate(() => globalThis.till.saved());
  await till.kill();
  await till.start();
  await expect.poll(listFetched).toEqual(['fi']);
});

/** Where the first and the last letter of a message stand. */
const placeOfEnds = (message: Element) => {
  const walker = document.createTreeWalker(message, NodeFilter.SHOW_TEXT);
  const text = walker.nextNode() as Text;
  const leftOf = (at: number): number => {
    const letter = document.createRange();
    letter.setStart(text, at);
    letter.setEnd(text, at + 1);
    return letter.getBoundingClientRect().left;
  };
  return { first: leftOf(0), last: leftOf(text.length - 1) };
};

it('lets an Arabic sentence run from the right to its full stop, in a face that nobody else fetches', async () => {
  const { page } = till;
  const faces = () =>
    page.evaluate(() => [...document.fonts].flatMap(({ status, family }) => (status === 'loaded' ? family : [])));
  const arabic = expect.stringContaining('Arabic');
  expect(await faces()).not.toContainEqual(arabic);

  await page.getByText('ARA', { exact: true }).click();
  // What is said before the texts have come stays English.
  await page
    .getByText(/[\u0600-\u06ff]/)
    .first()
    .waitFor();
  await page.evaluate(() => globalThis.till.activate('none'));
  const message = page.getByText(/[\u0600-\u06ff]\.$/).first();
  const { first, last } = await message.evaluate(placeOfEnds);
  expect(last).toBeLessThan(first);
  await expect.poll(faces).toContainEqual(arabic);
});
