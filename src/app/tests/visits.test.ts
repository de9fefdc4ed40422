import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TillStore } from '@/core/store/createTillStore';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { registerVisit, visitDesk } from '@/features/serviceCards/operations/registerVisit';
import { getServiceCardsWithValidity } from '@/features/serviceCards/rules/validity';
import type { Visit } from '@/features/serviceCards/types';
import type { Shop } from '../testing/wholeTills';
import { startShop } from '../testing/wholeTills';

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
