import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { createClientOnce, newTries } from '@/features/crm/form/createClientOnce';
import type { ClientType } from '@/features/crm/form/useClientFields';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Shop } from '../testing/smallShop';
import { closeShop, openShop } from '../testing/smallShop';

let shop: Shop;
let bill: number;

beforeEach(async () => {
  shop = openShop();
  shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  bill = await shop.till.dispatch(addInvoice(null, 11));
});
afterEach(closeShop);

test.each<[string, ClientType, string, Record<string, unknown>, saves: number, made: number, status?: number]>([
  ['a person with a card', 'private', 'ClientCards/AddCard', { lastName: 'Lind', card: 'C-1' }, 2, 1],
  ['a company', 'business', 'TransferClients', { transferClientName: 'Lind & Co' }, 2, 1],
  ['a company, as a proxy says', 'business', 'TransferClients', { transferClientName: 'Lind & Co' }, 2, 1, 504],
  // Two people may have the same name: only the waiter can tell.
  ['a person of whom only the name is known', 'private', 'ClientCards/AddCard', { lastName: 'Lind' }, 3, 2],
])('a client is made once though the answer was lost: %s', async (_name, type, path, data, saves, made, status) => {
  const tries = newTries();
  const save = () => shop.till.dispatch(createClientOnce(tries, type, data, bill));
  shop.loseAnswerTo(path, status);
  const answers = [];
  for (let press = 0; press < saves; press += 1) answers.push(await save());
  expect(answers).toEqual([...Array(saves - 1).fill(false), true]);
  const all = [...shop.office.tables.all('clientCards'), ...shop.office.tables.all('businessClients')];
  expect(all.filter((client) => JSON.stringify(client).includes('"Lind'))).toHaveLength(made);
  await vi.waitFor(() => {
    const { clientCardId, transferClientId } = selectInvoice(shop.till.getState(), bill) ?? {};
    expect(clientCardId || transferClientId).toBeTruthy();
  });
});

test('a card that a request has made is no stranger’s when the browser sends that request again', async () => {
  const vera = { firstName: 'Vera', lastName: 'Lind', card: 'C-1' };
  const save = (data: object) => shop.till.dispatch(createClientOnce(newTries(), 'private', { ...data }, bill));
  expect([await save(vera), await save(vera), await save({ ...vera, firstName: 'Otto' })]).toEqual([true, true, false]);
  expect(shop.office.tables.all('clientCards').filter(({ card }) => card === 'C-1')).toHaveLength(1);
});
