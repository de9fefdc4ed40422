import type { BusinessClient, ClientCard } from '@/features/clients/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';
import { changed } from '../changes';

declare module '../tables' {
  interface TableRows {
    clientCards: ClientCard & { clientCardId: number };
    businessClients: BusinessClient;
    /** Money put on a card, by the card and the time, so that a repeated write is known. */
    cardLoadings: { clientCardId: number; amount: number; actionTime: string };
  }
}

const contains = (values: (string | null | undefined)[], word: string) =>
  values.some((value) => value?.toLowerCase().includes(word));

function page<T>({ query }: Call, found: T[]): T[] {
  const size = integer(query.get('resultsPerPage') ?? 50, 'resultsPerPage');
  const start = (integer(query.get('pageNumber') ?? 1, 'pageNumber') - 1) * size;
  return found.slice(start, start + size);
}

const searchWord = ({ query }: Call) => (query.get('searchWord') ?? '').trim().toLowerCase();

function searchCards(call: Call) {
  const word = searchWord(call);
  const found = call.tables
    .all('clientCards')
    .filter(({ firstName, lastName, card, phone, mail, identificationCode }) => {
      return contains([`${firstName} ${lastName}`, card, phone, mail, identificationCode], word);
    });
  return { clientCards: page(call, found) };
}

function searchBusinessClients(call: Call) {
  const word = searchWord(call);
  return page(
    call,
    call.tables.all('businessClients').filter((client) => contains([client.transferClientName], word)),
  );
}

/** By the card's number or id or the person's identity code; nothing when nobody is found. */
function findCard({ tables, query }: Call) {
  const cardNo = query.get('cardNo');
  const code = query.get('identificationCode');
  const id = Number(query.get('clientCardId'));
  return tables.all('clientCards').find((client) => {
    return (
      (id && client.clientCardId === id) ||
      (cardNo && client.card === cardNo) ||
      (code && client.identificationCode === code)
    );
  });
}

function businessClient({ tables, params }: Call) {
  const client = tables.get('businessClients', integer(params.id, 'id'));
  if (!client) throw new Refusal(404, 'TransferClient_NotFound', 'There is no such client');
  return client;
}

function loadCard({ tables, params, body }: Call) {
  const { amount, actionTime } = record(body);
  const clientCardId = integer(params.clientCardId, 'clientCardId');
  const client = tables.get('clientCards', clientCardId);
  if (!client) throw new Refusal(404, 'ClientCard_NotFound', 'There is no such client card');
  const key = `${clientCardId}-${text(actionTime, 'actionTime')}`;
  if (tables.get('cardLoadings', key)) return client;
  tables.put('cardLoadings', key, { clientCardId, amount: Number(amount), actionTime: String(actionTime) });
  const balance = Math.round((client.balance + Number(amount)) * 100) / 100;
  return tables.put('clientCards', clientCardId, { ...client, balance });
}

export const clientRoutes: Routes = {
  'GET ClientCards': changed('clientCards'),
  'GET ClientCards/PagedClientCard': searchCards,
  'GET v2/ClientCards/ClientCard': findCard,
  'GET TransferClients': searchBusinessClients,
  'GET TransferClients/:id': businessClient,
  'POST ClientCards/:clientCardId/IncreaseBalance': loadCard,
};
