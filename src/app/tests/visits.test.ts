import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendWrite } from '@/core/api/fetchData';
import { http } from '@/core/api/http';
import type { TillStore } from '@/core/store/createTillStore';
import { ANSWER_TIME_LIMIT } from '@/core/utils/timeLimit';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { registerVisit, visitDesk } from '@/features/serviceCards/operations/registerVisit';
import { getServiceCardsWithValidity } from '@/features/serviceCards/rules/validity';
import type { Visit } from '@/features/serviceCards/types';
import { checkTicket } from '@/features/vouchers/operations/checkTicket';
import type { Shop } from '../testing/wholeTills';
import { allSent, startShop } from '../testing/wholeTills';

const JONAS = 2;
const KATRI = 3;

let shop: Shop;
let till: TillStore;

const visitsLeft = (clientCardId: number) =>
  shop.office.tables.get('clientCards', clientCardId)?.serviceCards[0]?.repeats;

async function visitOf(clientCardId: number): Promise<Visit> {
  const client = await requestClientCard({ clientCardId });
  const [card] = getServiceCardsWithValidity(client?.serviceCards ?? [], {}, true);
  if (!client || !card) throw new Error(`Client ${clientCardId} has no service card`);
  return { client, card, times: 1 };
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  shop = await startShop();
  till = await shop.workAt(1);
  visitDesk().isOpen = true;
  const serviceCards = shop.office.tables.get('clientCards', JONAS)?.serviceCards ?? [];
  shop.office.tables.edit('clientCards', KATRI, { serviceCards });
});

afterEach(async () => {
  vi.restoreAllMocks();
  await shop.stop();
});

test.each([
  ['the same client', JONAS, [-1, 0]],
  ['the next client', KATRI, [-1, -1]],
])('nobody heard whether a visit counts: a press for %s registers what is missing', async (_who, next, expected) => {
  const before = [visitsLeft(JONAS), visitsLeft(KATRI)].map(Number);
  const [first, second] = [await visitOf(JONAS), await visitOf(next)];
  const { disturbances } = shop.office;
  disturbances.add('POST Visit/Register', { kind: 'cutAfter' }, 1);
  const end = disturbances.add('GET', { kind: 'cutBefore' });
  expect(await till.dispatch(registerVisit(first))).toBeNull();
  end();
  const registered = await till.dispatch(registerVisit(second));
  expect(registered?.client.clientCardId).toBe(next);
  expect([visitsLeft(JONAS), visitsLeft(KATRI)].map((left, at) => Number(left) - Number(before[at]))).toEqual(expected);
});

test('a client who is gone after a lost answer keeps nobody else from their visits', async () => {
  const [gone, next] = [await visitOf(JONAS), await visitOf(KATRI)];
  const { disturbances } = shop.office;
  disturbances.add('POST Visit/Register', { kind: 'cutBefore' }, 1);
  const end = disturbances.add('GET', { kind: 'cutBefore' });
  await till.dispatch(registerVisit(gone));
  end();
  shop.office.tables.remove('clientCards', JONAS);
  expect((await till.dispatch(registerVisit(next)))?.client.clientCardId).toBe(KATRI);
});

test('the till dies before it hears of a visit, whose client was told to try again: it says that the visit counts', async () => {
  const { disturbances } = shop.office;
  const visit = await visitOf(JONAS);
  disturbances.add('POST Visit/Register', { kind: 'cutAfter' }, 1);
  const end = disturbances.add('GET', { kind: 'cutBefore' });
  await till.dispatch(registerVisit(visit));
  end();
  till = await shop.startAgain(1);
  await vi.waitFor(() => expect(till.getState().visits.unanswered).toBeNull());
  expect(till.getState().toaster.toasts.map(({ message }) => message)).toEqual([expect.stringMatching(/Jonas/)]);
});

/**
 * The back office never answers the request, and whoever waits for that gives up. A browser has few connections, so that the
 * request has to go as well, or the till soon reaches nobody.
 */
async function runOutOfTime<T>(request: string, limit: number, work: () => Promise<T>): Promise<T> {
  const { setTimeout: later } = globalThis;
  const waiting: (() => void)[] = [];
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((end: () => void, time: number) =>
    time === limit ? waiting.push(end) : later(end, time)) as never);
  shop.office.disturbances.add(request, { kind: 'silent' }, 1);
  const heard = vi.spyOn(shop.office.disturbances, 'take');
  const requests = vi.spyOn(http, 'request');
  const result = work();
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith(expect.stringContaining(request)));
  for (const end of waiting.splice(0)) end();
  await result;
  expect(requests.mock.calls.map(([{ signal }]) => signal?.aborted)).toContain(true);
  return result;
}

test('a visit that is registered after the till has given up waiting for it counts once', async () => {
  const visit = await visitOf(JONAS);
  const before = Number(visitsLeft(JONAS));
  const ask = () => till.dispatch(registerVisit(visit));
  expect(await runOutOfTime('POST Visit/Register', ANSWER_TIME_LIMIT, ask)).toBeNull();
  const { cardId } = visit.card;
  await sendWrite('post', 'Visit/Register', { clientCardId: JONAS, cardId, repeats: 1, setStartDayToToday: false });
  expect(await ask()).toEqual(visit);
  expect(visitsLeft(JONAS)).toBe(before - 1);
});

test('a ticket that gets no answer is given up soon: people stand in line behind it', async () => {
  const check = () => till.dispatch(checkTicket('TOUR1', true));
  expect(await runOutOfTime('GET Vouchers/TOUR1', 10_000, check)).toBeNull();
  expect(await check()).toMatchObject({ isUsed: true });
});

test('a family comes in on one ticket, though the back office takes its time to answer', async () => {
  shop.office.disturbances.add('POST Invoices/AddInvoice', { kind: 'late', milliseconds: 300 });
  const family = [];
  for (let person = 1; person <= 4; person += 1) family.push(await till.dispatch(checkTicket('TOUR4', true)));
  expect(family.map((checked) => checked?.isUsed)).toEqual([true, true, true, true]);
  await allSent(till);
});
