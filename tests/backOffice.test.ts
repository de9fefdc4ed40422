/*
 * Runs a real till in a page against a real back office and disturbs the line or kills the till
 * between them. One office and one till serve all the tests, so the tests build on each other's
 * state and their order matters. Writes are queued in the page and counted in the office's tables,
 * which shows what has really arrived.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.open(office);
  await till.bind(office, 1);
});

afterAll(async () => {
  // The till is missing if the office failed to start or the page to open, hence the question
  // mark.
  await till?.close();
  await office.stop();
});

/** Queues one write for each number; a ticket for another cashpoint is one that we can count at the other end. */
const queueTickets = (numbers: number[]) =>
  till.page.evaluate(async (all) => {
    // The numbers are passed in as `all`, because this function runs in the page and can't see
    // variables of the test.
    for (const printer of all) {
      const body = { destinationPos: 2, printer, added: `ticket ${printer}`, copies: 0, rawReceipt: ['text'] };
      globalThis.till.queue({ url: 'Receipts/PrinterReceipt', method: 'POST', body });
    }
    await globalThis.till.saved();
  }, numbers);

/**
 * The printer number serves as the ticket's identity, so a lost or repeated write can be told by
 * its number.
 */
const tickets = () => office.tables.all('waitingReceipts').map(({ printer }) => printer);
/**
 * `to` is left out: range(10, 15) gives 10, 11, 12, 13, 14.
 */
const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index);

it('lets its people work, each with the rights of the group', async () => {
  await till.logIn('Marta');
  const rights = () => till.page.evaluate(() => globalThis.till.state().waiter.activeWaiter?.userRights);
  expect(await rights()).toMatchObject({ Login: true, SuperUserMode: true });
  await till.logIn('Ada');
  expect(await rights()).not.toHaveProperty('SuperUserMode');
});

it('goes on where it was after the power came back, with its data and its login', async () => {
  const before = await till.page.evaluate(() => {
    const { dataSync, config, cashpoint } = globalThis.till.state();
    return { dataSync, config, cashpoint };
  });
  await till.page.evaluate(() => globalThis.till.saved());
  await till.kill();
  // Emptied while the till is down, so that the check below sees just the requests made after the
  // restart.
  office.requests.length = 0;
  await till.start();
  await till.untilOnline();
  const after = await till.page.evaluate(() => {
    const { dataSync, config, cashpoint } = globalThis.till.state();
    return { dataSync, config, cashpoint };
  });
  expect(after).toEqual(before);
  // Equal state alone could also come from loading everything anew; the absent request shows that
  // the till went on from what it had kept.
  expect(office.requests.some(({ request }) => request === 'GET MaxRowVer')).toBe(false);
});

it('loses no write and sends none twice, whatever becomes of the line and the machine', async () => {
  const { disturbances } = office;
  disturbances.add('POST Receipts', { kind: 'cutBefore' }, 2);
  disturbances.add('POST Receipts', { kind: 'cutAfter' }, 2);
  disturbances.add('POST Receipts', { kind: 'refuse', status: 503 }, 2);
  // Ten tickets meet the disturbances set above and must all arrive in spite of them.
  await queueTickets(range(0, 10));
  await expect.poll(() => tickets().length, { timeout: 30_000 }).toBe(10);

  // Killed while a write is on its way: one that arrives, and one that doesn't.
  for (const [kind, first] of [['cutAfter', 10] as const, ['silent', 15] as const]) {
    // Counts attempts, not tickets: a write that is sent again counts twice here.
    const sent = () => office.requests.filter(({ request }) => request === 'POST Receipts/PrinterReceipt').length;
    const before = sent();
    disturbances.add('POST Receipts', { kind }, 1);
    await queueTickets(range(first, first + 5));
    // The kill has to wait until a request has reached the office, or nothing would be on its way.
    await expect.poll(sent).toBeGreaterThan(before);
    await till.kill();
    await till.start();
    await till.untilOnline();
    // The tickets add up over the rounds: 15 after the first, 20 after the second.
    await expect.poll(() => tickets().length, { timeout: 30_000 }).toBe(first + 5);
  }
  // With the outbox empty nothing is left to send, so no late repeat can slip in after the
  // comparison.
  await till.until((state) => state.offline.outbox.length === 0);
  // Sorted, since order isn't tested here. A lost write would leave a gap, and one sent twice
  // would make 21 entries.
  expect(tickets().toSorted((a, b) => a - b)).toEqual(range(0, 20));
});

it('renews its tokens once when ten requests are refused at the same moment', async () => {
  office.disturbances.add('GET Version', { kind: 'refuse', status: 401 }, 10);
  office.requests.length = 0;
  const statuses = await till.page.evaluate(() =>
    Promise.all(Array.from({ length: 10 }, () => globalThis.till.ask('Version'))),
  );
  expect(statuses).toEqual(Array(10).fill(200));
  // All ten calls ended with 200 although each was refused at first, and they shared one renewal.
  expect(office.requests.filter(({ request }) => request === 'POST token')).toHaveLength(1);
});
