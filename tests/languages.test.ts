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

  await till.kill();
  await till.start();
  await expect.poll(listFetched).toEqual(['fi']);
});
